/*
 * Shows the markups of one file or building as a list, narrowed by whoever created or received
 * them. The redux wrapper supplies the update state, whose index is added to the owner's visit
 * count and given to the paged list. That list gets its rows through the fetch method and draws
 * each with the row renderer. From a row the user goes on to the detail page, to read or to reply,
 * or to the file in the view stored with the markup.
 */
import { Component } from 'react';
import { View } from 'react-native';
import { connect } from 'react-redux';
import type { MarkupFilter, ModelMarkup } from '@/api/markups';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { UpdateDataState } from '@/core/updateData';
import { PagedDataListBase } from '@/ui/lists/PagedDataListBase';
import { NoDataView } from '@/ui/states/NoDataView';
import { DocMarkupItemView } from './DocMarkupItemView';
import { type MarkedFile, openMarkedFile } from './MarkedFile';
import { markupCalls } from './markupCalls';

interface OwnProps {
  navigation: Navigation;
  file: MarkedFile;
  /** Whose markups. */
  filter: Pick<MarkupFilter, 'creatorId' | 'receiverId'>;
  isActive: boolean;
  /** Another value loads the list anew. */
  visit: number;
}

class MarkupListView extends Component<OwnProps & UpdateDataState> {
  /** They all come at once. */
  private fetchData = async () => {
    const { file, filter } = this.props;
    // The project is read from storage at each fetch, so a reload asks for whichever project is
    // current by then.
    const content = await markupCalls(file).list({ deptId: storage.loadProject(), ...filter });
    return { content, last: true };
  };

  private open(markup: ModelMarkup, reply: boolean) {
    const { navigation, file } = this.props;
    // The file's fields are spread first, so the markup and reply flag given here win over params
    // of the same name.
    storage.pushNext(navigation, 'DocMarkupDetailPage', { ...file, markup, reply });
  }

  private renderItem = ({ item: markup }: { item: ModelMarkup }) => {
    const { navigation, file } = this.props;
    return (
      <DocMarkupItemView
        markup={markup}
        file={file}
        onPress={() => this.open(markup, false)}
        onReply={() => this.open(markup, true)}
        onPin={() => openMarkedFile(navigation, file, markup.xdata)}
      />
    );
  };

  render() {
    // Either number changing by itself changes the sum: index 4 and visit 2 give 6, and the next
    // change of tab gives 7.
    const { isActive, visit, updateIndex } = this.props;
    return (
      <PagedDataListBase<ModelMarkup>
        isActive={isActive}
        updateIndex={updateIndex + visit}
        fetchData={this.fetchData}
        keyOf={({ markupId }) => markupId}
        renderItemView={this.renderItem}
        renderSeparatorView={() => null}
        renderFooterView={() => <View style={{ height: 16 }} />}
        renderEmptyView={() => <NoDataView text="暂无批注信息" />}
      />
    );
  }
}

const mapState = ({ updateData }: { updateData: UpdateDataState }) => updateData;

/** The markups of one place. */
export const DocMarkupListView = connect(mapState, {})(MarkupListView);
