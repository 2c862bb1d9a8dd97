/*
 * Offers three tabs over the same file: all markups, those the user created and those addressed to
 * him. The page turns its route params into one file object and hands it to a list per tab,
 * together with that tab's filter. A change of tab raises a count that the lists take as a reason
 * to load again.
 */
import { Component } from 'react';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { SegmentedTabView } from '@/ui/bars/SegmentedTabView';
import { DocMarkupListView } from './DocMarkupListView';
import type { MarkedFile } from './MarkedFile';

interface Props {
  navigation: Navigation;
  route: { params: MarkedFile };
}

interface State {
  tabIndex: number;
  /** Counts the changes from tab to tab: each asks for what is new. */
  visit: number;
}

/**
 * The filters are functions so that the user's id is read at each render, not once when the module
 * loads.
 */
const DOC_MARKUP_LIST_TYPES = [
  { title: '全部批注', findFilter: () => ({}) },
  { title: '我的批注', findFilter: () => ({ creatorId: storage.loadTenant() }) },
  { title: '@我的', findFilter: () => ({ receiverId: storage.loadTenant() }) },
];

/** The markups of a file, or of the joined models of a building. */
export class DocMarkupPage extends Component<Props, State> {
  static navigationOptions = { title: '批注' };

  state: State = { tabIndex: 0, visit: 0 };
  /**
   * Built once per page. The flag is set after the spread, so it follows the type alone:
   * "integration" gives true, "drawing" false.
   */
  private file: MarkedFile = {
    ...this.props.route.params,
    isIntegration: this.props.route.params.type === 'integration',
  };

  /**
   * Tab and count change in one update: from tab 0 with visit 0, choosing tab 2 gives tab 2 with
   * visit 1.
   */
  private onChangePage = (tabIndex: number) => this.setState(({ visit }) => ({ tabIndex, visit: visit + 1 }));

  render() {
    const { tabIndex, visit } = this.state;
    return (
      <SegmentedTabView
        isCentred
        activeIndex={tabIndex}
        onChange={this.onChangePage}
        sheets={DOC_MARKUP_LIST_TYPES.map(({ title, findFilter }, index) => ({
          title,
          render: () => (
            <DocMarkupListView
              navigation={this.props.navigation}
              file={this.file}
              filter={findFilter()}
              isActive={index === tabIndex}
              visit={visit}
            />
          ),
        }))}
      />
    );
  }
}
