import { Component, type ReactNode } from 'react';
import type { Navigation } from '@/core/Navigation';
import type { IconName } from '../icons/icons';
import { BottomTabs } from './BottomTabs';

export interface ModuleTab {
  key: string;
  title: string;
  icon: IconName;
  headerRight?(): ReactNode;
  /** A page that stands as a tab gets a navigation whose header shows only while the tab is chosen. */
  render(navigation: Navigation): ReactNode;
}

interface Props {
  navigation: Navigation;
  tabs: ModuleTab[];
  button?: ReactNode;
  buttonPlace?: number;
}

/** The home of a module: pages that share one header. */
export class ModuleTabs extends Component<Props, { active: number }> {
  state = { active: 0 };
  /** What the tabs' own pages have put into the header. */
  private headers: Record<string, object> = {};
  private navigations: Record<string, Navigation> = {};

  componentDidMount() {
    this.showHeader();
  }

  private navigationOf(key: string): Navigation {
    const setOptions = (options: object) => {
      this.headers[key] = { ...this.headers[key], ...options };
      this.showHeader();
    };
    this.navigations[key] ??= { ...this.props.navigation, setOptions };
    return this.navigations[key];
  }

  private showHeader = () => {
    const { navigation, tabs } = this.props;
    const { key, title, headerRight } = tabs[this.state.active];
    navigation.setOptions({ headerRight, ...this.headers[key], title });
  };

  render() {
    const { tabs, button, buttonPlace } = this.props;
    return (
      <BottomTabs
        tabs={tabs.map(tab => ({ ...tab, render: () => tab.render(this.navigationOf(tab.key)) }))}
        active={this.state.active}
        onChange={active => this.setState({ active }, this.showHeader)}
        button={button}
        buttonPlace={buttonPlace}
      />
    );
  }
}
