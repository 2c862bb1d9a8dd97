import { Pressable } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { type ModuleTab, ModuleTabs } from '@/ui/bars/ModuleTabs';
import { TabCreateButton } from '@/ui/bars/TabCreateButton';
import { BillListTab } from './BillListTab';
import { drawingTab, modelTab } from './fileTabs';
import type { ListKind } from './ListKind';
import { renderSearchButton } from './listHeader';

interface Props {
  kind: ListKind;
  navigation: Navigation;
  /** The last tab: what the kind's bills are filed under. */
  points: Pick<ModuleTab, 'title' | 'render'> & Partial<Pick<ModuleTab, 'icon'>>;
}

const CreateButton = ({ kind, navigation }: Omit<Props, 'points'>) => (
  <Pressable
    role="button"
    accessibilityLabel="新建"
    onPress={() => storage.pushNext(navigation, kind.createPage)}
  >
    <TabCreateButton />
  </Pressable>
);

/** The home of a kind of bills: its list, where they lie, what they are filed under, and the way to a new one. */
export const BillModuleView = ({ kind, navigation, points }: Props) => {
  const { feature } = kind.source;
  const list: ModuleTab = {
    key: 'list',
    title: kind.title,
    icon: 'icon_tab_quality_list',
    headerRight: () => renderSearchButton(kind, navigation),
    render: () => <BillListTab kind={kind} />,
  };
  const models = modelTab(feature);
  return (
    <ModuleTabs
      navigation={navigation}
      tabs={[
        list,
        ...models,
        ...drawingTab(feature),
        { key: 'points', icon: 'icon_tab_check_point', ...points },
      ]}
      button={kind.mayCreate() && <CreateButton kind={kind} navigation={navigation} />}
      buttonPlace={1 + models.length}
    />
  );
};
