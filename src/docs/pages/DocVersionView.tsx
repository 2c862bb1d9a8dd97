/*
 * Lists the versions behind a menu and opens the one that is tapped. VersionList loads them and
 * calls renderVersion with each version and the whole list; open passes both to DocEntryPage,
 * which then need not fetch the list again and can offer the others in its title. selectedId marks
 * the row opened last.
 */
import { Component } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import type { DocVersion } from '@/api/documents';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { DocVersionItemView } from './DocVersionItemView';
import { findDocModule } from './findDocModule';
import { VersionList } from './VersionList';

interface Props {
  menuId: Id;
  navigation: Navigation;
}

/** Leads to the files of each version. */
export class DocVersionView extends Component<Props, { selectedId: Id | null }> {
  /**
   * Null equals no version's id, so at first no row is marked.
   */
  state = { selectedId: null };

  private open(versionItem: DocVersion, dataList: DocVersion[]) {
    const { menuId, navigation } = this.props;
    // Set before leaving, so the row is marked when the user comes back.
    this.setState({ selectedId: versionItem.versionId });
    storage.pushNext(navigation, 'DocEntryPage', {
      item: { ...findDocModule(menuId), dataList, versionItem },
    });
  }

  private renderVersion = (version: DocVersion, versions: DocVersion[]) => (
    <Pressable
      role="button"
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      onPress={() => this.open(version, versions)}
    >
      <DocVersionItemView item={version} selected={version.versionId === this.state.selectedId} />
    </Pressable>
  );

  render() {
    // The list cannot see that renderVersion reads the state; selectedId goes along as extraData
    // so that the rows are drawn again when it changes.
    return (
      <VersionList
        menuId={this.props.menuId}
        extraData={this.state.selectedId}
        renderVersion={this.renderVersion}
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
