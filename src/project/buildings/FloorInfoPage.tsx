import { Component } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { createFloor, deleteFloors, updateFloor } from '@/api/projectBasics';
import type { Floor } from '@/core/types';
import { Attempt } from '@/forms/Attempt';
import { FormPage } from '@/forms/FormPage';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { tempProjectTenantId } from '@/services/rights';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { formBar } from '../bars';
import { leaveWith } from '../leaveWith';
import { confirmDelete, INCOMPLETE, NO_NETWORK } from '../partTexts';
import { TextRows } from '../TextRows';
import type { BuildingParams } from './buildings';

/** Without a floor a new one. */
type Params = BuildingParams & { floor?: Floor };

class FloorInfoView extends Component<WritingPageProps<Params>, Pick<Floor, 'name' | 'code'>> {
  private floor = this.props.route.params.floor;
  state = { name: this.floor?.name ?? '', code: this.floor?.code ?? '' };

  private attempt = new Attempt();

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions(formBar(navigation, '保存', this.save));
  }

  private change(send: () => Promise<unknown>, success: string) {
    const { navigation, write } = this.props;
    write({ send, failure: NO_NETWORK, onDone: leaveWith(navigation, success) });
  }

  private save = () => {
    const { projectInfo, item } = this.props.route.params;
    const { floor, state } = this;
    const tenantId = tempProjectTenantId();
    Keyboard.dismiss();
    if (!state.code || !state.name) return Toast.info(INCOMPLETE);
    if (floor)
      this.change(() => updateFloor(projectInfo.id, state, tenantId, item.id, floor.id), '更新楼层成功');
    else
      this.change(
        () => createFloor(projectInfo.id, state, tenantId, item.id, this.attempt.keyFor(state)),
        '楼层创建成功',
      );
  };

  private delete = ({ id }: Floor) => {
    const { projectInfo, item } = this.props.route.params;
    this.change(() => deleteFloors(tempProjectTenantId(), projectInfo.id, item.id, [id]), '楼层删除成功');
  };

  render() {
    const { floor } = this;
    return (
      <FormPage>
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
