/*
 * Shows the files of one document type with a search field and a filter, and opens a chosen file
 * on the route named in the params. Loaded fetches the lists and hands them to onLoaded, which
 * builds the filter groups, and to renderFiles, which draws the rows. The lists stay with Loaded;
 * the state holds the groups and a counter. The header lies outside render, so showHeader has to
 * run again after a change of the groups.
 */
import { Component } from 'react';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { DOCTYPE_MODEL, type DocType } from '@/framework/constants';
import type { RelevantData } from '@/services/bimPages';
import { FilterView } from '@/ui/filters/FilterView';
import { type FilterGroup, type FilterInfo, flipItem } from '@/ui/filters/filterGroups';
import { SimpleSearchList } from '@/ui/lists/SimpleSearchList';
import { Loaded } from '@/ui/states/Loaded';
import { NoFilesView } from '@/ui/states/NoFilesView';
import { BimFileRow } from './BimFileRow';
import {
  type BimFile,
  type BimFileLists,
  countChoices,
  fetchBimFiles,
  filterBimFile,
  makeFilter,
  searchBimFile,
} from './bimFiles';

interface Props {
  /** As a tab of another page: that page's, with a header of the tab's own. */
  navigation: Navigation;
  /**
   * `docType` picks the list and the title, `previewPage` is the route that a tap opens, and
   * `relevantData` both preselects the filter and travels on to that route.
   */
  route: { params: { docType: DocType; previewPage: RouteName; relevantData: RelevantData } };
}

interface State {
  groups: FilterGroup[];
  /** How often the list was narrowed anew. */
  filterCount: number;
}

/** The project's models or drawings; a tap opens the page that was asked for on the file. */
export class BimFileChooserPage extends Component<Props, State> {
  /**
   * Empty groups let every file pass in filterBimFile, so this start value hides nothing.
   */
  state: State = { groups: [], filterCount: 0 };

  componentDidMount() {
    // Gives the page its title while the lists are still on their way; without groups there is no
    // filter button yet.
    this.showHeader();
  }

  private get isModel(): boolean {
    // Any other type counts as a drawing in the title.
    return this.props.route.params.docType === DOCTYPE_MODEL;
  }

  private onLoaded = (lists: BimFileLists) => {
    const { relevantData } = this.props.route.params;
    // showHeader reads this.state, so it runs as the callback, when the new groups are in place.
    // Called straight after setState it could still see the old ones.
    this.setState({ groups: makeFilter(lists, relevantData) }, this.showHeader);
  };

  private showHeader = () => {
    // The header's functions close over these groups. Without a new setOptions call the badge and
    // the filter form would go on showing the previous choice.
    const { groups } = this.state;
    this.props.navigation.setOptions({
      title: this.isModel ? '模型文件' : '图纸文件',
      headerRight: () =>
        groups.length > 0 && (
          <FilterView
            badge={countChoices(groups)}
            loadFilterInfo={() => ({ groups })}
            onFinish={this.onFilter}
            onFilterItemChange={flipItem}
          />
        ),
    });
  };

  private onFilter = (chosen?: FilterInfo) => {
    // Without groups in the result the present choice stays, and the list keeps its search.
    if (!chosen?.groups) return;
    const { groups } = chosen;
    // The higher count changes the key of the list, so React builds it anew and a search made
    // within the former files is dropped.
    this.setState(({ filterCount }) => ({ groups, filterCount: filterCount + 1 }), this.showHeader);
  };

  private open = (file: BimFile) => {
    const { navigation, route } = this.props;
    const { previewPage, relevantData } = route.params;
    // The file's building replaces the one in relevantData, even when the file has none. The file
    // id goes along under three names: `fileId`, `strovaFileId` and `drawingStrovaFileId`.
    const { fileId, buildingId, buildingName } = file;
    storage.pushNext(navigation, previewPage, {
      relevantData: { ...relevantData, buildingId, buildingName },
      relevantFile: { ...file, strovaFileId: fileId, drawingStrovaFileId: fileId },
    });
  };

  private renderFiles = ({ files }: BimFileLists) => {
    const { groups, filterCount } = this.state;
    // The filter comes first and the search looks through its result. When the filter leaves
    // nothing, the search field gives way to the empty view as well. The index in the row keys
    // keeps them distinct if a file id occurs twice.
    const list = filterBimFile(files, groups);
    if (list.length === 0) return <NoFilesView docType={this.props.route.params.docType} />;
    return (
      <SimpleSearchList
        // A result among other files would be wrong now.
        key={filterCount}
        placeholder="搜索"
        dataList={list}
        onSearch={keywords => searchBimFile(list, keywords)}
        keyExtractor={({ fileId }, index) => `${fileId}-${index}`}
        renderItem={({ item }) => <BimFileRow file={item} onPress={() => this.open(item)} />}
      />
    );
  };

  render() {
    return (
      <Loaded
        // The filter would be forgotten.
        followsWrites={false}
        fetchData={() => fetchBimFiles(this.props.route.params.docType)}
        onLoaded={this.onLoaded}
        render={this.renderFiles}
      />
    );
  }
}
