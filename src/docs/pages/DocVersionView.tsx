import { Component } from 'react';
import { FlatList, Pressable, StyleSheet } from 'react-native';
import type { DocVersion } from '@/api/documents';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { DOCTYPE_MODEL, docTypeToBaseUrl } from '@/framework/constants';
import { getDocsVersions } from '@/services/documents/docsRootService';
import { getModuleAuthTargets } from '@/services/rights';
import { LoadingView } from '@/ui/LoadingView';
import { NoDataView } from '@/ui/NoDataView';
import { DocErrorView } from './DocErrorView';
import { DocVersionItemView } from './DocVersionItemView';
import { findDocModule } from './findDocModule';

interface Props {
  menuId: Id;
  navigation: Navigation;
}

interface State {
  versions: DocVersion[] | null;
  selectedId: Id | null;
  error: unknown;
}

/** The versions of a module's models or drawings, the newest first. */
export class DocVersionView extends Component<Props, State> {
  state: State = { versions: null, selectedId: null, error: null };
  private hasLeft = false;

  componentDidMount() {
    this.getVersionList();
  }

  componentWillUnmount() {
    this.hasLeft = true;
  }

  private getVersionList = async () => {
    this.setState({ error: null });
    const { moduleCode, baseUrl = docTypeToBaseUrl(DOCTYPE_MODEL) } = findDocModule(this.props.menuId);
    const project = storage.loadProject();
    try {
      await getModuleAuthTargets(project, moduleCode);
      const versions = [...(await getDocsVersions(project, baseUrl))].reverse();
      if (!this.hasLeft) this.setState({ versions });
    } catch (error) {
      if (!this.hasLeft) this.setState({ error });
    }
  };

  private onItemSelect = (versionItem: DocVersion) => {
    this.setState({ selectedId: versionItem.versionId });
    const item = { ...findDocModule(this.props.menuId), dataList: this.state.versions, versionItem };
    storage.pushNext(this.props.navigation, 'DocEntryPage', { item });
  };

  private renderItem = ({ item }: { item: DocVersion }) => (
    <Pressable
      role="button"
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      onPress={() => this.onItemSelect(item)}
    >
      <DocVersionItemView item={item} selected={item.versionId === this.state.selectedId} />
    </Pressable>
  );

  render() {
    const { versions, selectedId, error } = this.state;
    if (error) return <DocErrorView error={error} onPress={this.getVersionList} />;
    if (!versions) return <LoadingView type="simple" />;
    return (
      <FlatList
        data={versions}
        extraData={selectedId}
        keyExtractor={({ versionId }) => String(versionId)}
        renderItem={this.renderItem}
        ListEmptyComponent={<NoDataView text="暂无数据" />}
      />
    );
  }
}

const styles = StyleSheet.create({
  row: {
    paddingHorizontal: 16,
    backgroundColor: AppTheme.cardColor,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.lineColor,
  },
  pressed: { backgroundColor: AppTheme.pageColor },
});
