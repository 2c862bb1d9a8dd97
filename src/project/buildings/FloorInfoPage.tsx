import { Component } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { createFloor, deleteFloors, getFloorList, updateFloor } from '@/api/projectBasics';
import type { Floor } from '@/core/types';
import { Attempt } from '@/forms/Attempt';
import { FormPage } from '@/forms/FormPage';
import { refuse } from '@/forms/refuse';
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

class FloorInfoView extends Component<WritingPageProps<Params>, Pick<Floor, 'name' | 'code'>> {
  private floor = this.props.route.params.floor;
  state = { name: this.floor?.name ?? '', code: this.floor?.code ?? '' };

  private start = this.state;
  private attempt = new Attempt();

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions(formBar(navigation, '保存', this.save));
  }

  private change(send: () => Promise<unknown>, success: string, texts = NOT_SAVED) {
    const { navigation, write } = this.props;
    write({ send, ...texts, onDone: leaveWith(navigation, success) });
  }

  private save = () => {
    const { projectInfo, item } = this.props.route.params;
    const { floor, state } = this;
    const tenantId = tempProjectTenantId();
    Keyboard.dismiss();
    if (!state.code || !state.name) return refuse(INCOMPLETE);
    if (floor)
      this.change(() => updateFloor(projectInfo.id, state, tenantId, item.id, floor.id), '更新楼层成功');
    else
      this.change(
        () =>
          this.attempt.send(state, {
            create: (content, key) => createFloor(projectInfo.id, content, tenantId, item.id, key),
            listNewest: () => getFloorList(tenantId, projectInfo.id, item.id),
          }),
        '楼层创建成功',
      );
  };

  private delete = ({ id }: Floor) => {
    const { projectInfo, item } = this.props.route.params;
    this.change(
      () => deleteFloors(tempProjectTenantId(), projectInfo.id, item.id, [id]),
      '楼层删除成功',
      NOT_DELETED,
    );
  };

  render() {
    const { floor } = this;
    return (
      <FormPage hasInput={this.state !== this.start}>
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
