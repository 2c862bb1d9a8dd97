/*
 * Shows a building's floors and switches between opening one and choosing several to move or
 * delete. The state holds the mode and the chosen ids; the bar item flips the mode, and
 * componentDidUpdate then sets the bar anew. A move or deletion goes to write and is checked
 * against a list read again. Moves work on the newest order from the server, not on the one shown,
 * and this.moved remembers the order last sent.
 */
import { Component } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { batchSaveFloor, deleteFloors } from '@/api/projectBasics';
import { storage } from '@/core/storage';
import type { Floor, Id } from '@/core/types';
import { sendUnlessDone } from '@/forms/sendUnlessDone';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { screenChanged } from '@/platform/tapEcho';
import { tempProjectTenantId } from '@/services/rights';
import { BarItems } from '@/ui/bars/BarItems';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { addItem, textItem } from '../bars';
import { CheckRow } from '../CheckRow';
import { EntryCard } from '../EntryCard';
import { confirmDelete, NOT_DELETED, NOT_SAVED } from '../partTexts';
import { type BuildingParams, fetchFloors, findBuilding, NO_BUILDING } from './buildings';
import { FloorActions } from './FloorActions';
import { moveFloors } from './moveFloors';

/**
 * Leaving the choosing mode does not empty chosen, so the same floors are ticked when it is
 * entered again.
 */
interface State {
  isChoosing: boolean;
  chosen: Id[];
}

/**
 * Compares ids only, joined to a text: 1,2,3 and 1,3,2 differ, a renamed floor makes no
 * difference, and an id may be a number in one list and a text in the other.
 */
const isSameOrder = (floors: Floor[], others: Floor[]) =>
  floors.map(({ id }) => id).join() === others.map(({ id }) => id).join();

/** The floors of a building, from below to above; several can be moved or deleted together. */
class FloorListView extends Component<WritingPageProps<BuildingParams>, State> {
  state: State = { isChoosing: false, chosen: [] };
  /**
   * The order last sent by move. It is no part of the state, as nothing drawn depends on it.
   */
  private moved: Floor[] = [];

  componentDidMount() {
    this.showBar();
  }

  componentDidUpdate(_: unknown, { isChoosing }: State) {
    // Ticking a floor updates the component too, but the bar depends on the mode alone.
    if (isChoosing === this.state.isChoosing) return;
    screenChanged();
    this.showBar();
  }

  /**
   * The label is read when this runs and not when the bar draws, so it has to be called again
   * after each change of mode.
   */
  private showBar() {
    const Add = addItem('创建楼层', () => this.open());
    const Choose = textItem(this.state.isChoosing ? '取消' : '选择', () =>
      this.setState(({ isChoosing }) => ({ isChoosing: !isChoosing })),
    );
    this.props.navigation.setOptions({
      headerRight: () => (
        <BarItems>
          <Add />
          <Choose />
        </BarItems>
      ),
    });
  }

  private open = (floor?: Floor) =>
    storage.pushNext(this.props.navigation, 'FloorInfoPage', { ...this.props.route.params, floor });

  private toggle = (id: Id) =>
    this.setState(({ chosen }) => ({
      chosen: chosen.includes(id) ? chosen.filter(known => known !== id) : [...chosen, id],
    }));

  private fetchData = async () => {
    const { projectInfo, item } = this.props.route.params;
    // The building is looked up first because a deleted one and one without floors could otherwise
    // look the same: the first gives undefined and so missingText, the second an empty list.
    return (await findBuilding(projectInfo, item.id)) && fetchFloors(projectInfo, item.id);
  };

  /** Step by step: the list may not have shown the last one yet. */
  private move(floors: Floor[], step: 1 | -1) {
    const { chosen } = this.state;
    const { projectInfo, item } = this.props.route.params;
    const tenantId = tempProjectTenantId();
    const readOrder = () => fetchFloors(projectInfo, item.id);
    const send = async () => {
      // Say 1,2,3 is shown and the last step sent 1,3,2. If the server now has either of these,
      // the move goes on; if it has 2,1,3, someone else has changed the order and nothing is
      // saved.
      const newest = await readOrder();
      // The whole order is saved: what others have moved meanwhile would go back.
      if (![floors, this.moved].some(known => isSameOrder(known, newest)))
        throw new Error('楼层顺序刚有变化，请核对后重试');
      // Starts from the newest order, so a second tap made before the list is refreshed continues
      // from the first step instead of repeating it.
      const moved = moveFloors(newest, chosen, step);
      // When the newest order leaves no room for the step, nothing is sent and the job still
      // counts as done.
      if (!moved) return;
      // Set before the request: should the server save the order but its answer get lost, the next
      // tap still recognises that order as known.
      this.moved = moved;
      await sendUnlessDone(
        () => batchSaveFloor(tenantId, projectInfo.id, item.id, moved),
        async () => isSameOrder(moved, await readOrder()),
      );
    };
    // Nothing is left to do afterwards: the page stays open and the choice is kept, so the same
    // floors can be moved on by another step.
    this.props.write({ send, ...NOT_SAVED, isStep: true, onDone: () => undefined });
  }

  private delete = () => {
    const { chosen } = this.state;
    const { projectInfo, item } = this.props.route.params;
    this.props.write({
      // Done means that none of the chosen floors is left. If the building itself is gone,
      // fetchData gives undefined, and that counts as done as well.
      send: () =>
        sendUnlessDone(
          () => deleteFloors(tempProjectTenantId(), projectInfo.id, item.id, chosen),
          async () => !(await this.fetchData())?.some(({ id }) => chosen.includes(id)),
        ),
      ...NOT_DELETED,
      // Otherwise the ids of deleted floors would stay chosen and keep the delete button enabled.
      onDone: () => this.setState({ chosen: [] }),
    });
  };

  private renderActions(floors: Floor[]) {
    const { chosen } = this.state;
    // Tries the step on the floors shown just to learn whether it is possible; without a result
    // the button gets no handler and is disabled. The step itself is worked out again in move.
    const mover = (step: 1 | -1) =>
      moveFloors(floors, chosen, step) ? () => this.move(floors, step) : undefined;
    const askToDelete = () => confirmDelete('选中楼层信息将被删除', this.delete);
    return (
      <FloorActions
        onDelete={chosen.length > 0 ? askToDelete : undefined}
        onUp={mover(-1)}
        onDown={mover(1)}
      />
    );
  }

  /**
   * Neither the data nor this function changes when a floor is ticked, so the FlatList gets the
   * state as extraData; without it the rows would not be drawn again.
   */
  private renderFloor = ({ item: floor }: { item: Floor }) => {
    const { isChoosing, chosen } = this.state;
    const texts = { name: floor.code, detail: `楼层名称：${floor.name}` };
    return isChoosing ? (
      <CheckRow {...texts} isChosen={chosen.includes(floor.id)} onPress={() => this.toggle(floor.id)} />
    ) : (
      <EntryCard {...texts} icon="icon_doc_deepen_design" onPress={() => this.open(floor)} />
    );
  };

  render() {
    return (
      <Loaded
        missingText={NO_BUILDING}
        fetchData={this.fetchData}
        render={floors => (
          <View style={styles.page}>
            <FlatList
              data={floors}
              extraData={this.state}
              keyExtractor={({ id }) => String(id)}
              renderItem={this.renderFloor}
              contentContainerStyle={styles.content}
              ListEmptyComponent={<NoDataView text="暂无楼层信息" />}
            />
            {this.state.isChoosing && this.renderActions(floors)}
          </View>
        )}
      />
    );
  }
}

export const FloorListPage = writingPage(FloorListView, { title: '楼层信息' });

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingTop: 10, paddingBottom: 24 },
});
