/*
 * Lists one folder of a version's models or drawings and pushes the same page again for a folder
 * that is tapped. The route parameters carry what a listing needs besides the project, so a deeper
 * page takes over those of its parent with another folder id and name. Files become package rows,
 * and the document type decides how they open.
 */
import { Component } from 'react';
import { FlatList, StyleSheet, Text } from 'react-native';
import type { Navigation, RouteParams } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { DOCTYPE_DRAWING, type DocType } from '@/framework/constants';
import { BimFileEntry } from '@/services/BimFileEntry';
import { type DocFileItem, getDocsFilesChildrens } from '@/services/documents/docsListService';
import { Icon } from '@/ui/icons/icons';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { Loaded } from '@/ui/states/Loaded';
import { NoFilesView } from '@/ui/states/NoFilesView';
import { PackageRow } from './PackageRow';

interface Params extends RouteParams {
  baseUrl: string;
  docType: DocType;
  versionId: Id;
  dataType: string;
  /** The folder; none or 0 for the top of the version. */
  fileId?: Id;
  folderName?: string;
}

interface Props {
  navigation: Navigation;
  route: { params: Params };
}

/** The models or drawings of one version, folder by folder, to be taken along. */
export class BimFileChooserOfflinePage extends Component<Props> {
  static navigationOptions = ({ route }: Props) => ({
    title: route.params.folderName ?? route.params.dataType,
  });

  /**
   * A missing fileId becomes 0, the top of the version. The project is read from storage at each
   * fetch, not from the route. As an arrow field it keeps its this when Loaded calls it.
   */
  private fetchFiles = () => {
    const { baseUrl, docType, versionId, fileId = 0 } = this.props.route.params;
    return getDocsFilesChildrens({ project: storage.loadProject(), baseUrl, docType, versionId, fileId });
  };

  /**
   * The spread comes first, so that the tapped folder's id and name replace those of the current
   * one while baseUrl, docType, versionId and dataType stay as they are.
   */
  private openFolder({ fileId, name: folderName }: DocFileItem) {
    const { navigation, route } = this.props;
    storage.pushNext(navigation, 'BimFileChooserOfflinePage', { ...route.params, fileId, folderName });
  }

  private renderFile = ({ item }: { item: DocFileItem }) => {
    const { baseUrl, docType, versionId } = this.props.route.params;
    if (item.folder)
      return (
        <KLVListRow.Item
          title={<Icon name="icon_modeltree_folder_close" />}
          detail={<Text style={styles.name}>{item.name}</Text>}
          bottomSeparator="full"
          onPress={() => this.openFolder(item)}
        />
      );
    const isDrawing = docType === DOCTYPE_DRAWING;
    // Chosen by the document type of the page, not by the file. The function is taken off
    // BimFileEntry and called bare, so neither of the two may depend on this.
    const open = isDrawing ? BimFileEntry.showBlueprintOfflinePage : BimFileEntry.toModelOfflinePreview;
    return (
      <PackageRow
        type={isDrawing ? 'blueprint' : 'model'}
        file={item}
        versionId={versionId}
        onOpen={() => open(this.props.navigation, item, versionId, baseUrl)}
      />
    );
  };

  /**
   * The fileId serves as key, so it has to be unique within a folder. An empty folder shows
   * NoFilesView in place of rows.
   */
  private renderFiles = (files: DocFileItem[]) => (
    <FlatList
      style={styles.page}
      data={files}
      keyExtractor={({ fileId }) => String(fileId)}
      renderItem={this.renderFile}
      ListEmptyComponent={<NoFilesView docType={this.props.route.params.docType} />}
    />
  );

  render() {
    return <Loaded fetchData={this.fetchFiles} render={this.renderFiles} />;
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  name: { flex: 1, paddingVertical: 6, paddingLeft: 6, fontSize: 16, color: AppTheme.textColor },
});
