/*
 * Opens a drawer from the left with the recent projects and buttons to further pages, while the
 * page behind moves aside. The drawer lives in an overlay and the page in a wrapper component;
 * they share nothing but one animated value at module level. Opening moves that value to the
 * drawer's width, and the overlay's closing callback moves it back to 0. Whatever is chosen in the
 * drawer closes it first and then switches the project or opens a page.
 */
import { Component, type ReactNode } from 'react';
import { Animated, FlatList, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { features } from '@/core/features';
import { storage } from '@/core/storage';
import type { ProjectInfo } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { columnSize, useColumnSize } from '@/framework/column';
import { linesFor } from '@/framework/linesFor';
import { type OverlayKey, overlay } from '@/framework/overlay';
import { Icon, type IconName } from '@/ui/icons/icons';
import { switchProject } from './switchProject';

/**
 * Sets both the panel's width and the distance the page moves, so that their edges meet: in a
 * column 400 wide, both are 320.
 */
const SHARE_OF_WIDTH = 0.8;
const OPEN_MS = 220;
const CLOSE_MS = 160;

/**
 * The key of the open drawer, or null when `close` was the last call.
 */
let openDrawer: OverlayKey | null = null;

/** How far the page behind has moved aside. */
const shift = new Animated.Value(0);
/**
 * Starting a timing on a value stops the one still running on it, so a page caught halfway moves
 * on from where it stands.
 */
const movePage = (toValue: number, duration: number) =>
  Animated.timing(shift, { toValue, duration, useNativeDriver: true }).start();

/**
 * The drawer is closed before the switch, so it isn't left lying over the project that comes next.
 */
const pick = (project: ProjectInfo) => {
  HomeDrawer.close();
  switchProject(project);
};

/**
 * The panel is shown in the overlay without any props, so there is no navigation object to pass
 * on, and null goes in its place.
 */
const openPage = (route: RouteName, params: Record<string, unknown>) => {
  HomeDrawer.close();
  storage.pushNext(null, route, params);
};

/**
 * The ids are read at the tap and not when the drawer is drawn, so they fit whatever tenant is
 * stored by then.
 */
const openProjects = () =>
  openPage('ProjectsPage', { tenantId: storage.loadLastTenant(), id: storage.loadTenant() });
const openTenants = () => openPage('TenantPage', { changeTenant: true });

/** One that is gone stays as long as something waits there: in offline mode it can still be looked at. */
const isOpen = ({ id }: ProjectInfo) => !storage.isScopeRefused(id) || storage.isUnsentProject(id);

/**
 * The list calls this as a plain function for each item, not as a component, so hooks don't belong
 * in here.
 */
const RecentProject = ({ item: project }: { item: ProjectInfo }) => {
  // Marks the row in three ways: by the icon's colour, by the text style and, for screen readers,
  // by `aria-selected`.
  const isCurrent = storage.isCurrentProject(project.id);
  return (
    <Pressable
      role="button"
      aria-selected={isCurrent}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      onPress={() => pick(project)}
    >
      <Icon name="icon_main_drawer_item" size={22} color={isCurrent ? AppTheme.primaryColor : undefined} />
      <Text numberOfLines={linesFor(2)} style={[styles.name, isCurrent && styles.current]}>
        {project.name}
      </Text>
    </Pressable>
  );
};

const BottomButton = ({ icon, text, onPress }: { icon: IconName; text: string; onPress(): void }) => (
  <Pressable role="button" style={styles.bottomButton} onPress={onPress}>
    <Icon name={icon} size={20} color={AppTheme.secondTextColor} />
    <Text style={styles.bottomText}>{text}</Text>
  </Pressable>
);

/**
 * The overlay reaches under the status bar, so the panel adds the insets itself: a top inset of 44
 * gives a padding of 68.
 */
const DrawerPanel = () => {
  const { top, bottom } = useSafeAreaInsets();
  const { width } = useColumnSize();
  // If there is no recent list, the optional call yields undefined, which the list draws as empty;
  // the buttons below stay usable.
  return (
    <View
      style={[styles.panel, { width: width * SHARE_OF_WIDTH, paddingTop: top + 24, paddingBottom: bottom }]}
    >
      <View style={styles.title}>
        <Icon name="icon_main_drawer_recent" size={22} />
        <Text style={styles.titleText}>最近访问项目</Text>
      </View>
      <FlatList
        data={storage.getProjectRecentList()?.filter(isOpen)}
        keyExtractor={({ id }) => String(id)}
        renderItem={RecentProject}
      />
      <View style={styles.bottom}>
        <BottomButton icon="icon_main_drawer_project" text="项目中心" onPress={openProjects} />
        {features.showChangeTenant() && (
          <>
            <View style={styles.divider} />
            <BottomButton icon="icon_main_drawer_tenant" text="切换租户" onPress={openTenants} />
          </>
        )}
      </View>
    </View>
  );
};

/** The projects opened last, and the ways to all others. */
export const HomeDrawer = {
  // Handed over bare as a press handler, so it goes by the name `HomeDrawer`; `this` would be lost
  // there.
  open(): void {
    HomeDrawer.close();
    openDrawer = overlay.show(<DrawerPanel />, {
      place: 'left',
      opacity: 0.3,
      // The page's way back hangs on this callback, since `close` itself only hides the overlay
      // and doesn't touch the shift.
      onClosed: () => movePage(0, CLOSE_MS),
    });
    // Has to come after the `close` above: should that have started a move back to 0, this later
    // one replaces it.
    movePage(columnSize().width * SHARE_OF_WIDTH, OPEN_MS);
  },
  close(): void {
    overlay.hide(openDrawer);
    openDrawer = null;
  },
};

/** The page that the drawer pushes aside. */
export class PageBesideDrawer extends Component<{ children: ReactNode }> {
  /**
   * The shift outlives each page. One mounted while it still stands at 320 would begin that far to
   * the right, and so slides to 0 within 160 ms.
   */
  componentDidMount() {
    // The page from which the user has come here took its way back along.
    movePage(0, CLOSE_MS);
  }

  /**
   * Only the drawing is moved, not the layout: the children keep their full width and slide out at
   * the right instead of being squeezed.
   */
  render() {
    return (
      <Animated.View style={[styles.page, { transform: [{ translateX: shift }] }]}>
        {this.props.children}
      </Animated.View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  panel: { flex: 1, backgroundColor: AppTheme.cardColor },
  title: { paddingHorizontal: 20, paddingBottom: 16, flexDirection: 'row', alignItems: 'center', gap: 10 },
  titleText: { fontSize: 22, lineHeight: 30, fontWeight: '600', color: AppTheme.textColor },
  row: {
    minHeight: 52,
    paddingVertical: 10,
    paddingHorizontal: 20,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  pressed: { backgroundColor: AppTheme.pageColor },
  name: { flex: 1, fontSize: 17, lineHeight: 24, color: AppTheme.secondTextColor },
  current: { fontWeight: '600', color: AppTheme.primaryColor },
  bottom: {
    minHeight: 48,
    flexDirection: 'row',
    justifyContent: 'center',
    alignItems: 'center',
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  bottomButton: {
    flex: 1,
    minHeight: 48,
    flexDirection: 'row',
    justifyContent: 'center',
    alignItems: 'center',
    gap: 6,
  },
  bottomText: { fontSize: 15, color: AppTheme.secondTextColor },
  divider: { width: 1, height: 17, backgroundColor: AppTheme.lineColor },
});
