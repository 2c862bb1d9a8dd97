/*
 * Draws a project's home page: its name, which leads to the choice of projects, over a grid of
 * tiles for each menu section. The sections are built anew at each render from `menuId`, and a tap
 * on a tile goes through `openMenu`. Where there are none, the props tell whether to show loading,
 * a retry or a notice that there are no rights. The page keeps no state, so whoever renders it has
 * to redraw it when menus arrive.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { features } from '@/core/features';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { linesFor } from '@/framework/linesFor';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { LoadingView } from '@/ui/states/LoadingView';
import { NoDataView } from '@/ui/states/NoDataView';
import { HeadButton } from './HeadButton';
import { HomeDrawer } from './HomeDrawer';
import { HomeFrame } from './HomeFrame';
import { MessageButton } from './MessageButton';
import { buildSections } from './menuSections';
import { NoRightsNotice } from './NoRightsNotice';
import { OfflineHint } from './OfflineHint';
import { openMenu } from './openMenu';
import { RefusedHint } from './RefusedHint';
import { TileGrid } from './TileGrid';

interface Props {
  navigation: Navigation;
  /**
   * May be missing as long as the menu for this tab hasn't been found; an empty string then stands
   * in for it.
   */
  menuId?: string | number;
  /** The menu is still on its way. */
  isLoading?: boolean;
  /** It could not be had. */
  onRetry?(): void;
}

/** The project and the modules that the user may open in it. */
export class MainPage extends Component<Props> {
  /**
   * The ids are read at the tap, so they are those stored at that moment.
   */
  private openProjects = () => {
    const params = { tenantId: storage.loadLastTenant(), id: storage.loadTenant() };
    storage.pushNext(this.props.navigation, 'ProjectsPage', params);
  };

  private renderHead() {
    const tenants = storage.loadUserInfo().accountInfo?.userTenants;
    // The tenant's name only helps where there is a choice: it is hidden for a missing list or a
    // single tenant, and shown for three unless `fourceSingleTenant` holds.
    const hasTenants = !!tenants && tenants.length !== 1 && !features.fourceSingleTenant();
    return (
      <>
        <Pressable
          role="button"
          accessibilityHint="切换项目"
          style={styles.project}
          onPress={this.openProjects}
        >
          <Text numberOfLines={linesFor(2)} style={styles.projectName}>
            {storage.loadCurrentProjectName()}
          </Text>
        </Pressable>
        {hasTenants && (
          <Text numberOfLines={linesFor(2)} style={styles.tenantName}>
            {storage.currentTenant().tenantName}
          </Text>
        )}
      </>
    );
  }

  /**
   * Tells apart why there is nothing to show. The order matters: while loading, neither a failure
   * nor missing rights may be claimed yet.
   */
  private renderNone() {
    const { isLoading, onRetry } = this.props;
    if (isLoading) return <LoadingView />;
    // A retry is offered only if the parent passed one and the device is online; offline, asking
    // again would bring nothing.
    if (!onRetry || !OfflineStateUtil.isOnLine()) return <NoRightsNotice />;
    return (
      <View style={styles.failure}>
        <NoDataView type={NoDataView.TYPE_NO_DATA_MAINPAGE_AUTHORITY_ERROR} onRefresh={onRetry} />
      </View>
    );
  }

  render() {
    const { navigation, menuId } = this.props;
    // Not kept in a field, unlike a list built at construction: the menu can arrive while the page
    // is already mounted.
    const sections = buildSections(menuId ?? '');
    // Offline, the right slot receives `false`, which React draws as nothing, so the message
    // button is mounted only while online.
    return (
      <HomeFrame
        left={<HeadButton icon="icon_main_drawer_white" label="项目菜单" onPress={HomeDrawer.open} />}
        right={OfflineStateUtil.isOnLine() && <MessageButton navigation={navigation} />}
        head={this.renderHead()}
      >
        <OfflineHint />
        <RefusedHint navigation={navigation} />
        {sections.length === 0 && this.renderNone()}
        {sections.map(({ id, name, children }) => (
          <TileGrid key={id} title={name} menus={children} onPress={menu => openMenu(navigation, menu)} />
        ))}
      </HomeFrame>
    );
  }
}

const styles = StyleSheet.create({
  project: { minHeight: AppTheme.touchSize, justifyContent: 'center' },
  projectName: { fontSize: 24, lineHeight: 34, fontWeight: 'bold', color: '#FFFFFF' },
  failure: { marginTop: 24 },
  tenantName: { fontSize: 16, lineHeight: 22, color: '#FFFFFF' },
});
