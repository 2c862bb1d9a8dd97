/*
 * Shows one building with its floors and lets the user edit or delete it. The outer Loaded finds
 * the building in the project's list by its id, and the inner one then fetches the floors. The
 * cards and buttons open other pages with the building just loaded, while the bar item asks before
 * it deletes. After a deletion the page is left.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { deleteBuild } from '@/api/projectBasics';
import { storage } from '@/core/storage';
import type { Building, Floor } from '@/core/types';
import { sendUnlessDone } from '@/forms/sendUnlessDone';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { tempProjectTenantId } from '@/services/rights';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { Icon } from '@/ui/icons/icons';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LabelValueRow } from '@/ui/rows/LabelValueRow';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { textItem } from '../bars';
import { EntryCard } from '../EntryCard';
import { leaveWith } from '../leaveWith';
import { confirmDelete, NOT_DELETED } from '../partTexts';
import { type BuildingParams, countFloors, fetchFloors, findBuilding, NO_BUILDING } from './buildings';

/** A building with its floors. */
class BuildDetailView extends Component<WritingPageProps<BuildingParams>> {
  componentDidMount() {
    // The deletion is handed to confirmDelete and not run here, so a tap on the bar item alone
    // deletes nothing.
    const askToDelete = () => confirmDelete('单体及其楼层信息将被删除', this.delete);
    this.props.navigation.setOptions({ headerRight: textItem('删除', askToDelete) });
  }

  /**
   * Only the id of the route's item is used. Name and floor count come from the list as it is now,
   * so changes made on the edit page can show up; a building that is gone gives undefined, for
   * which Loaded has its missingText.
   */
  private fetchData = () => {
    const { projectInfo, item } = this.props.route.params;
    return findBuilding(projectInfo, item.id);
  };

  private delete = () => {
    const { navigation, route, write } = this.props;
    const { projectInfo, item } = route.params;
    write({
      // The second function tells whether the deletion has already happened: it has when the
      // project's list no longer holds the building.
      send: () =>
        sendUnlessDone(
          () => deleteBuild(tempProjectTenantId(), projectInfo.id, item.id),
          async () => !(await findBuilding(projectInfo, item.id)),
        ),
      ...NOT_DELETED,
      onDone: leaveWith(navigation, '删除成功'),
    });
  };

  /**
   * open is passed in because it is bound to the building that renderBuilding was given, not to
   * the route's item.
   */
  private renderFloors(floors: Floor[], open: (page: RouteName) => () => void) {
    // FloorNumPage creates all floors in one go, so it is offered only while there are none. From
    // the first floor on, the edit row leads to the floor list instead.
    if (floors.length === 0) {
      return (
        <>
          <NoDataView text="暂无楼层信息" />
          <ButtonView text="快速创建楼层" style={styles.button} onClick={open('FloorNumPage')} />
        </>
      );
    }
    return (
      <KLVListRow>
        <KLVListRow.Item
          title="楼层信息"
          titleStyle={styles.title}
          detail={<Icon name="icon_edit_pen" size={18} color={AppTheme.imageTintColor} />}
          hideArrow
          onPress={open('FloorListPage')}
        />
        {floors.map(({ id, code, name }) => (
          <LabelValueRow key={id} title={code} detail={name} />
        ))}
      </KLVListRow>
    );
  }

  private renderBuilding = (item: Building) => {
    const { navigation, route } = this.props;
    const { projectInfo } = route.params;
    // Gives a handler for a page, not a jump at once. The item sent along is what makes
    // BuildCreatePage edit this building; without it the same page would create a new one.
    const open = (page: RouteName) => () => storage.pushNext(navigation, page, { projectInfo, item });
    // fetchFloors is called from within this render, so the floors are asked for only after the
    // building has been found.
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        <EntryCard
          name={item.name}
          detail={countFloors(item)}
          icon="icon_project_construction_complete"
          onPress={open('BuildCreatePage')}
        />
        <Loaded
          isPart
          fetchData={() => fetchFloors(projectInfo, item.id)}
          render={floors => this.renderFloors(floors, open)}
        />
      </ScrollView>
    );
  };

  render() {
    return <Loaded missingText={NO_BUILDING} fetchData={this.fetchData} render={this.renderBuilding} />;
  }
}

export const BuildDetailPage = writingPage(BuildDetailView, { title: '楼栋详情' });

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 24 },
  button: { marginHorizontal: 60 },
  title: { flex: 1, fontWeight: 'bold' },
});
