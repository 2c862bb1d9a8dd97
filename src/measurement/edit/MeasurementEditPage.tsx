import { Component } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { connect } from 'react-redux';
import { deleteData } from '@/bills/list/listActions';
import { findRowActions } from '@/bills/list/rowActions';
import { StateMark } from '@/bills/StateMark';
import type { BillListRow, Id } from '@/core/billTypes';
import type { MeasurementInfo, MeasurementItemRecord } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { openInput } from '@/core/openInput';
import { storage } from '@/core/storage';
import { LeaveGuard, leaveForm } from '@/forms/LeaveGuard';
import { AppTheme } from '@/framework/AppTheme';
import { toQcStateShow } from '@/framework/billStates';
import { Toast } from '@/framework/Toast';
import { measurementDrafts } from '@/offline/bills/measurementDrafts';
import { isMe } from '@/services/rights';
import { BarItems } from '@/ui/bars/BarItems';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { LoadErrorView } from '@/ui/lists/listParts';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { GroupTitle } from '@/ui/rows/GroupTitle';
import { LoadingView } from '@/ui/states/LoadingView';
import { InfoCard } from '../detail/InfoCard';
import { basicInfoRows, partiesOf, rectifyInfoRows } from '../detail/infoRows';
import { MeasurementItemCard } from '../detail/MeasurementItemCard';
import { ResultMark } from '../detail/ResultMark';
import { measurementList } from '../measurementList';
import { editRecord, type MeasurementState } from '../measurementSlices';
import { draftOwnerOf } from '../record/measurementRecordActions';
import { askToFail } from './askToFail';
import { editSubmit, fetchInspectionDetail } from './measurementDetailActions';
import { resultOf, UNMEASURED } from './measurementRecords';

interface Props {
  navigation: Navigation;
  route: { name: string; params: { item: { value: { id: Id } } } };
  info: MeasurementInfo | null;
  openId: Id | null;
  records: MeasurementItemRecord[];
  fetchInspectionDetail(id: Id): Promise<boolean>;
  editRecord(index: number): void;
  editSubmit(navigation: Navigation): void;
  deleteBill(info: MeasurementInfo): Promise<boolean>;
}

/** A bill that is being measured: its items one by one, then its end. */
class MeasurementEditView extends Component<Props, { hasFailed: boolean }> {
  state = { hasFailed: false };
  private stopListening: (() => void) | null = null;
  private place = {};

  componentDidMount() {
    const { navigation } = this.props;
    // Whoever is measuring goes on in the other mode.
    openInput.add(this.place);
    // Another bill may have been measured in a page above this one.
    this.stopListening = navigation.addListener('focus', () => this.info || this.load());
    navigation.setOptions({
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem text="提交" textStyle={styles.submit} onPress={this.submit} />
        </BarItems>
      ),
    });
    this.load();
  }

  componentWillUnmount() {
    this.stopListening?.();
    this.stopListening = null;
    openInput.delete(this.place);
  }

  private get id(): Id {
    return this.props.route.params.item.value.id;
  }

  private get info(): MeasurementInfo | null {
    const { info, openId } = this.props;
    return openId === this.id ? info : null;
  }

  private load = async () => {
    this.setState({ hasFailed: false });
    const isLoaded = await this.props.fetchInspectionDetail(this.id);
    if (this.stopListening) this.setState({ hasFailed: !isLoaded });
  };

  private submit = () => {
    const { navigation, records, editSubmit: submit } = this.props;
    if (!this.info) return;
    if (resultOf(records) !== false || this.info.needRectification) return submit(navigation);
    askToFail(this.editRectifyInfo, () => submit(navigation));
  };

  private editRecord = (index: number) => {
    this.props.editRecord(index);
    storage.pushNext(this.props.navigation, 'MeasurementRecordAddPage');
  };

  private editRectifyInfo = () => {
    if (resultOf(this.props.records) === null) return Toast.info(UNMEASURED);
    storage.pushNext(this.props.navigation, 'MeasurementResultPage');
  };

  private askToDelete = (info: MeasurementInfo) =>
    ActionModal.alertConfirm(
      '要删除当前实测实量单据吗？',
      '删除后对应的测量细项及数据也将一并删除',
      { text: '取消' },
      { text: '删除', onPress: () => this.delete(info) },
    );

  private delete = async (info: MeasurementInfo) => {
    const { navigation, deleteBill } = this.props;
    if (!(await deleteBill(info))) return;
    measurementDrafts.dropAll(info.id ?? this.id);
    leaveForm(navigation);
  };

  private renderRecord = (record: MeasurementItemRecord, index: number) => (
    <MeasurementItemCard
      key={record.itemId}
      record={record}
      isOk={record.isOk}
      hasDraft={!!measurementDrafts.read(draftOwnerOf(record), record.itemId)}
      onEdit={() => this.editRecord(index)}
    />
  );

  private renderHead(info: MeasurementInfo) {
    return (
      <>
        <InfoCard
          title="基本信息"
          rows={basicInfoRows(info)}
          mark={<StateMark qcState={info.qcState} text={toQcStateShow(info.qcState)} />}
        />
        <InfoCard
          title="实测参与方"
          rows={[]}
          mark={<Text style={styles.parties}>{partiesOf(info)}</Text>}
          onEdit={() =>
            storage.pushNext(this.props.navigation, 'MeasurementParticipantPage', { inspectionInfo: info })
          }
        />
      </>
    );
  }

  render() {
    const { info } = this;
    if (!info) {
      return this.state.hasFailed ? (
        <LoadErrorView text="获取单据详情失败" onPress={this.load} />
      ) : (
        <LoadingView />
      );
    }
    const { records } = this.props;
    const isOk = resultOf(records);
    return (
      <ScrollView contentContainerStyle={styles.page}>
        <LeaveGuard hasInput={false} />
        {this.renderHead(info)}
        <GroupTitle text="实测细项">
          <ResultMark isOk={isOk} />
        </GroupTitle>
        {records.map(this.renderRecord)}
        {isOk !== true && (
          <InfoCard
            title="整改信息"
            rows={info.needRectification ? rectifyInfoRows(info) : []}
            mark={!info.needRectification && <Text style={styles.hint}>未设置</Text>}
            onEdit={this.editRectifyInfo}
          />
        )}
        {isMe(info.creatorId) && findRowActions(measurementList, info as BillListRow).includes('delete') && (
          <ButtonView type="quiet" text="删除" style={styles.delete} onClick={() => this.askToDelete(info)} />
        )}
      </ScrollView>
    );
  }
}

const mapState = ({ measurementBasicInfo, measurementRecord }: MeasurementState) => ({
  info: measurementBasicInfo.inspectionInfo,
  openId: measurementBasicInfo.openId,
  records: measurementRecord.records,
});

const actions = {
  fetchInspectionDetail,
  editRecord,
  editSubmit,
  deleteBill: (info: MeasurementInfo) => deleteData(measurementList, info as BillListRow),
};

export const MeasurementEditPage = Object.assign(connect(mapState, actions)(MeasurementEditView), {
  navigationOptions: { title: '实测实量' },
});

const styles = StyleSheet.create({
  page: { paddingBottom: 24 },
  submit: { fontWeight: '600', color: AppTheme.primaryColor },
  parties: { fontSize: 15, color: AppTheme.textColor },
  hint: { fontSize: 15, color: AppTheme.thirdTextColor },
  delete: {
    marginTop: 16,
    marginHorizontal: AppTheme.pageMargin,
  },
});
