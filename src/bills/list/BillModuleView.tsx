import { Component, type ReactNode } from 'react';
import { Pressable } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { BottomTabs } from '@/ui/BottomTabs';
import { TabCreateButton } from '@/ui/TabCreateButton';
import { BillListTab } from './BillListTab';
import type { ListKind } from './ListKind';
import { renderSearchButton } from './listHeader';

interface Props {
  kind: ListKind;
  navigation: Navigation;
  /** What the kind's bills are filed under. */
  points: { title: string; render(): ReactNode };
}

/** The home of a kind of bills: its list, what they are filed under, and between them the way to a new one. */
export class BillModuleView extends Component<Props, { active: number }> {
  state = { active: 0 };

  componentDidMount() {
    this.showHeader(0);
  }

  private onChange = (active: number) => {
    this.setState({ active });
    this.showHeader(active);
  };

  private showHeader(active: number) {
    const { kind, navigation, points } = this.props;
    navigation.setOptions({
      title: active === 0 ? kind.title : points.title,
      headerRight: () => active === 0 && renderSearchButton(kind, navigation),
    });
  }

  private renderCreateButton() {
    const { kind, navigation } = this.props;
    if (!kind.mayCreate()) return undefined;
    return (
      <Pressable
        role="button"
        accessibilityLabel="新建"
        onPress={() => storage.pushNext(navigation, kind.createPage)}
      >
        <TabCreateButton />
      </Pressable>
    );
  }

  render() {
    const { kind, points } = this.props;
    return (
      <BottomTabs
        tabs={[
          {
            key: 'list',
            title: kind.title,
            icon: 'icon_tab_quality_list',
            render: () => <BillListTab kind={kind} />,
          },
          { key: 'points', icon: 'icon_tab_check_point', ...points },
        ]}
        active={this.state.active}
        onChange={this.onChange}
        button={this.renderCreateButton()}
        buttonPlace={1}
      />
    );
  }
}
