/*
 * Edits, creates or deletes a single floor of a building. The route's floor decides: with one,
 * save merges the input with the newest record and updates it, and a delete button is shown;
 * without one, save creates a floor through the form's attempt. All three jobs go through change,
 * which hands them to write and leaves the page on success.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { createFloor, deleteFloors, getFloorList, updateFloor } from '@/api/projectBasics';
import type { Floor, TenantId } from '@/core/types';
import { EditForm } from '@/forms/EditForm';
import { FormPage } from '@/forms/FormPage';
import { refuse } from '@/forms/refuse';
import { sendUnlessDone } from '@/forms/sendUnlessDone';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { tempProjectTenantId } from '@/services/rights';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { formBar } from '../bars';
import { leaveWith } from '../leaveWith';
import { confirmDelete, INCOMPLETE, NOT_DELETED, NOT_SAVED } from '../partTexts';
import { TextRows } from '../TextRows';
import type { BuildingParams } from './buildings';

/** Without a floor a new one. */
type Params = BuildingParams & { floor?: Floor };

/**
 * The state is also the content of the create request as it stands, so a field added here would be
 * sent to the server too.
 */
type State = Pick<Floor, 'name' | 'code'>;

/**
 * Used for the form's start and for the newest record alike, so that an absent text is '' in both.
 */
const toState = (floor?: Floor): State => ({ name: floor?.name ?? '', code: floor?.code ?? '' });

class FloorInfoView extends Component<WritingPageProps<Params>, State> {
  private floor = this.props.route.params.floor;
  /**
   * Must stand after floor and before state, as fields are set in the order they are written. The
   * building's id and the floor's id tell the form what is edited; for a new floor the latter is
   * undefined.
   */
  private form = new EditForm(
    toState(this.floor),
    'FloorInfoPage',
    this.props.route.params.item.id,
    this.floor?.id,
  );
  state = this.form.state;

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions(formBar(navigation, '保存', this.save));
  }

  /**
   * What the jobs share: the page is left only once send has succeeded. The texts are those for a
   * failed save unless the caller gives others, as the deletion does.
   */
  private change(send: () => Promise<unknown>, success: string, texts = NOT_SAVED) {
    const { navigation, write } = this.props;
    write({ send, ...texts, onDone: leaveWith(navigation, success) });
  }

  private save = () => {
    const { projectInfo, item } = this.props.route.params;
    // A new floor is sent with the texts held here at the tap, while update reads this.state
    // itself when it runs.
    const { floor, state } = this;
    const tenantId = tempProjectTenantId();
    Keyboard.dismiss();
    if (!state.code || !state.name) return refuse(INCOMPLETE);
    if (floor) this.change(() => this.update(tenantId, floor), '更新楼层成功');
    else
      this.change(
        () =>
          this.form.attempt.send(state, {
            create: (content, key) => createFloor(projectInfo.id, content, tenantId, item.id, key),
            isAnonymous: true,
            // Only the floors of this building are listed, so an equal code in another building
            // plays no part.
            listNewest: () => getFloorList(tenantId, projectInfo.id, item.id),
            own: ['code', 'name'],
          }),
        '楼层创建成功',
      );
  };

  /**
   * Goes through the whole list of the building's floors to pick out one. The comparison is
   * strict, so the id must have the same type as in that list; a floor opened from the floor list
   * has it, as that page reads from the same request. Both update and delete rely on this.
   */
  private async find(tenantId: TenantId, floor: Floor): Promise<Floor | undefined> {
    const { projectInfo, item } = this.props.route.params;
    const { data: floors } = await getFloorList(tenantId, projectInfo.id, item.id);
    return floors.find(({ id }) => id === floor.id);
  }

  private async update(tenantId: TenantId, floor: Floor) {
    const { projectInfo, item } = this.props.route.params;
    // If the floor is no longer in the list, the one the page was opened with is taken as the
    // newest.
    const readNewest = async () => toState((await this.find(tenantId, floor)) ?? floor);
    const values = await this.form.own.over(this.state, readNewest);
    return updateFloor(projectInfo.id, values, tenantId, item.id, floor.id);
  }

  private delete = (floor: Floor) => {
    const { projectInfo, item } = this.props.route.params;
    const tenantId = tempProjectTenantId();
    this.change(
      () =>
        sendUnlessDone(
          () => deleteFloors(tenantId, projectInfo.id, item.id, [floor.id]),
          async () => !(await this.find(tenantId, floor)),
        ),
      '楼层删除成功',
      NOT_DELETED,
    );
  };

  render() {
    // Held in a constant so that the delete button's handler gets a floor that is surely there; a
    // new floor has no such button.
    const { floor } = this;
    return (
      <FormPage hasInput={this.state !== this.form.start} keep={() => this.form.keep(this.state)}>
        <TextRows
          placeholder="必填项"
          rows={[
            ['code', '楼层编码'],
            ['name', '楼层名称'],
          ]}
          values={this.state}
          onChange={change => this.setState(change as Floor)}
        />
        {floor && (
          <ButtonView
            text="删除"
            style={styles.delete}
            onClick={() => confirmDelete('楼层及其信息将被删除', () => this.delete(floor))}
          />
        )}
      </FormPage>
    );
  }
}

export const FloorInfoPage = writingPage(FloorInfoView, { title: '楼层详情' });

const styles = StyleSheet.create({
  delete: { marginTop: 24, marginHorizontal: AppTheme.pageMargin },
});
