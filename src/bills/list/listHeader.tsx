/*
 * Builds the title and header buttons of a list page from its ListKind, so that pages of different
 * kinds share one header. The buttons are functions called at rendering, and whether the user may
 * create or is online is asked at that moment.
 */
import { StyleSheet, View } from 'react-native';
import type { Navigation, RouteParams } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { BarItems } from '@/ui/bars/BarItems';
import type { ListKind } from './ListKind';

interface PageProps {
  navigation: Navigation;
  route: { params?: RouteParams };
}

/** Only the server can search. */
export const renderSearchButton = (kind: ListKind, navigation: Navigation) =>
  OfflineStateUtil.isOnLine() && (
    <BarItems>
      <BarItems.RightBarItem
        imageSource="icon_main_search"
        label="搜索"
        onPress={() => storage.pushNext(navigation, kind.searchPage)}
      />
    </BarItems>
  );

/** The header of a page that shows one list. What the page was opened for, a new bill begins with. */
export const listHeader =
  (kind: ListKind) =>
  ({ navigation, route }: PageProps) => ({
    title: kind.title,
    // The route's parameters are copied into a new object for the create page, which gets an empty
    // one if the list was opened without any.
    headerLeft: () => (
      <View style={styles.bar}>
        <BarItems navigation={navigation} />
        {kind.mayCreate() && (
          <BarItems.LeftBarItem
            imageSource="icon_module_create_white"
            label="新建"
            onPress={() => storage.pushNext(navigation, kind.createPage, { ...route.params })}
          />
        )}
      </View>
    ),
    // Offline this returns false, which React renders as nothing.
    headerRight: () => renderSearchButton(kind, navigation),
  });

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center' },
});
