/*
 * Loads the units of the current project and lists them as a step towards picking people to
 * mention. The request it was opened with, including the callback for the picked people, is passed
 * on unchanged to the search or to the member page. This page never calls that callback itself.
 */
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { getProjectSupporters, type Supporter } from '@/api/projectBasics';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { BarItems } from '@/ui/bars/BarItems';
import { Icon } from '@/ui/icons/icons';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import type { MentionRequest } from './DocMarkupUserSearchPage';

interface Props {
  navigation: Navigation;
  route: { params: MentionRequest };
}

/** The units of the project, whose members can be mentioned. */
export const DocMarkupChooseDeptPage = ({ navigation, route }: Props) => {
  // The search takes over the same params, so its result goes straight to whoever asked for the
  // mention.
  const search = () => storage.replaceNext(navigation, 'DocMarkupUserSearchPage', route.params);
  // Adds the unit's id to the request. The member page closes itself and this page together when
  // it is done, so it has to be opened directly from here.
  const open = ({ id: deptId }: Supporter) =>
    storage.pushNext(navigation, 'DocMarkupChooseUserPage', { ...route.params, deptId });
  const renderUnits = (units: Supporter[]) => {
    // A project without units gets a notice in place of an empty list; the search above stays
    // usable, as it lies outside the loaded part.
    if (units.length === 0) return <NoDataView text="暂无数据" />;
    return (
      <ScrollView>
        <KLVListRow>
          {units.map(unit => (
            <KLVListRow.Item
              key={unit.id}
              title={unit.name}
              bottomSeparator="indent"
              onPress={() => open(unit)}
            />
          ))}
        </KLVListRow>
      </ScrollView>
    );
  };
  return (
    <View style={styles.page}>
      <Pressable role="button" style={styles.search} onPress={search}>
        <Icon name="icon_main_search" size={18} color={AppTheme.thirdTextColor} />
        <Text style={styles.hint}>搜索</Text>
      </Pressable>
      <Loaded
        followsWrites={false}
        fetchData={async () => (await getProjectSupporters(storage.loadProject())).data}
        render={renderUnits}
      />
    </View>
  );
};

DocMarkupChooseDeptPage.navigationOptions = ({ navigation }: Props) => ({
  title: '选择用户',
  // Cancelling just goes back. The callback isn't called, so the asking page adds no mention.
  headerLeft: () => (
    <BarItems>
      <BarItems.LeftBarItem text="取消" onPress={() => storage.goBack(navigation)} />
    </BarItems>
  ),
});

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  search: {
    height: AppTheme.touchSize,
    marginTop: 8,
    marginHorizontal: AppTheme.pageMargin,
    flexDirection: 'row',
    justifyContent: 'center',
    alignItems: 'center',
    gap: 6,
    borderRadius: AppTheme.touchSize / 2,
    backgroundColor: AppTheme.cardColor,
  },
  hint: { fontSize: 15, color: AppTheme.thirdTextColor },
});
