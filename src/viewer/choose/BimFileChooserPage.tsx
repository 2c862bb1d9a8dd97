import { Component } from 'react';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { DOCTYPE_MODEL, type DocType } from '@/framework/constants';
import type { RelevantData } from '@/services/bimPages';
import { type FilterGroup, type FilterInfo, flipItem } from '@/ui/FilterPaneView';
import { FilterView } from '@/ui/FilterView';
import { LoadingView } from '@/ui/LoadingView';
import { LoadErrorView } from '@/ui/listParts';
import { NoDataView } from '@/ui/NoDataView';
import { SimpleSearchList } from '@/ui/SimpleSearchList';
import { BimFileRow } from './BimFileRow';
import {
  type BimFile,
  countChoices,
  fetchBimFiles,
  filterBimFile,
  makeFilter,
  searchBimFile,
} from './bimFiles';

interface Props {
  /** As a tab of another page: that page's, with a header of the tab's own. */
  navigation: Navigation;
  route: { params: { docType: DocType; previewPage: string; relevantData: RelevantData } };
}

interface State {
  files: BimFile[] | null;
  groups: FilterGroup[];
  error: unknown;
  /** How often the list was narrowed anew. */
  filterCount: number;
}

/** The project's models or drawings; a tap opens the page that was asked for on the file. */
export class BimFileChooserPage extends Component<Props, State> {
  state: State = { files: null, groups: [], error: null, filterCount: 0 };
  private hasLeft = false;

  componentDidMount() {
    this.showHeader();
    this.load();
  }

  componentWillUnmount() {
    this.hasLeft = true;
  }

  private get isModel(): boolean {
    return this.props.route.params.docType === DOCTYPE_MODEL;
  }

  private load = async () => {
    const { docType, relevantData } = this.props.route.params;
    this.setState({ files: null, error: null });
    try {
      const lists = await fetchBimFiles(docType);
      if (!this.hasLeft)
        this.setState({ files: lists.files, groups: makeFilter(lists, relevantData) }, this.showHeader);
    } catch (error) {
      if (!this.hasLeft) this.setState({ error });
    }
  };

  private showHeader = () => {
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
    if (!chosen?.groups) return;
    const { groups } = chosen;
    this.setState(({ filterCount }) => ({ groups, filterCount: filterCount + 1 }), this.showHeader);
  };

  private open = (file: BimFile) => {
    const { navigation, route } = this.props;
    const { previewPage, relevantData } = route.params;
    const { fileId, buildingId, buildingName } = file;
    storage.pushNext(navigation, previewPage, {
      relevantData: { ...relevantData, buildingId, buildingName },
      relevantFile: { ...file, strovaFileId: fileId, drawingStrovaFileId: fileId },
    });
  };

  render() {
    const { files, groups, error, filterCount } = this.state;
    if (error) return <LoadErrorView error={error} onPress={this.load} />;
    if (!files) return <LoadingView />;
    const list = filterBimFile(files, groups);
    if (list.length === 0) return <NoDataView text={this.isModel ? '暂无模型' : '暂无图纸'} />;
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
  }
}
