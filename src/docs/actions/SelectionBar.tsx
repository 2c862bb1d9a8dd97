import { DocActionPane } from './DocActionPane';
import { type BarButton, DocBottomBar } from './DocBottomBar';
import { paneItems } from './paneItems';
import type { ActionKey } from './privileges';

interface Props {
  /** How many files are selected. */
  count: number;
  actions: ActionKey[];
  onAction(key: ActionKey): void;
}

const SHOWN: ActionKey[] = ['download', 'share', 'delete'];

/** What can be done with the selected files: the common things at once, the others behind a button. */
export const SelectionBar = ({ count, actions, onAction }: Props) => {
  const others = actions.filter(key => !SHOWN.includes(key));
  const showOthers = () => DocActionPane.show(others, { title: `${count}个文件`, isCentred: true }, onAction);
  const toButton = (key: ActionKey): BarButton => {
    const { name, source } = paneItems[key];
    const onPress = actions.includes(key) ? () => onAction(key) : undefined;
    return { label: name, title: name, icon: source, onPress };
  };
  return (
    <DocBottomBar
      buttons={[
        ...SHOWN.map(toButton),
        { label: '更多操作', icon: 'icon_doc_more', onPress: others.length > 0 ? showOthers : undefined },
      ]}
    />
  );
};
