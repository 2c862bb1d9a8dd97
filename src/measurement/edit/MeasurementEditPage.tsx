/*
 * Shows one bill from the store while it is being measured, and leads to what can be changed in
 * it. On mounting, the page loads the bill by the id in its route, and `mapState` finds the work
 * under a key made from that same id. Once loading has ended without a failure, the header gets a
 * submit button. Items, parties and rectification are edited on other pages, which are handed the
 * key, so what they change in the store comes back here as props.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { connect } from 'react-redux';
import { isDeletable } from '@/bills/list/rowActions';
import { StateMark } from '@/bills/StateMark';
import type { Id } from '@/core/billTypes';
import { isMe } from '@/core/isMe';
import type { MeasurementInfo, MeasurementItemRecord } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { openInput } from '@/core/openInput';
import { storage } from '@/core/storage';
import { LeaveGuard } from '@/forms/LeaveGuard';
import { AppTheme } from '@/framework/AppTheme';
import { toQcStateShow } from '@/framework/billStates';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { BarItems } from '@/ui/bars/BarItems';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { LoadErrorView } from '@/ui/lists/listParts';
import { GroupTitle } from '@/ui/rows/GroupTitle';
import { LoadingView } from '@/ui/states/LoadingView';
import { InfoCard } from '../detail/InfoCard';
import { basicInfoRows, partiesOf, rectifyInfoRows } from '../detail/infoRows';
import { MeasurementItemCard } from '../detail/MeasurementItemCard';
import { ResultMark } from '../detail/ResultMark';
import { measurementList } from '../measurementList';
import { editRecord, findWork, type MeasurementState, type Work, workKey } from '../measurementSlices';
import { isUnsaved } from '../record/measurementRecordActions';
import { fetchInspectionDetail } from '../work/loadWork';
import { askToFail } from './askToFail';
import { deleteInspection } from './deleteInspection';
import { editSubmit } from './measurementDetailActions';
import { resultOf } from './measurementRecords';
import { openResult } from './openResult';

/**
 * The id sits two levels deep, and it is all this page reads from its route.
 */
interface Route {
  name: string;
  params: { item: { value: { id: Id } } };
}

interface Props {
  navigation: Navigation;
  route: Route;
  /**
   * Undefined as long as the store holds nothing under the key, so whatever uses it has to allow
   * for that.
   */
  work?: Work;
  /**
   * Resolves to the text for the error view, or to null when there was no failure.
   */
  fetchInspectionDetail(id: Id): Promise<string | null>;
  editRecord(key: string, index: number): void;
  editSubmit(navigation: Navigation, key: string): void;
  deleteInspection(navigation: Navigation, info: MeasurementInfo): void;
}

interface State {
  isLoading: boolean;
  /** What could not be loaded. */
  failure: string | null;
}

/**
 * `mapState` and the class both take the key from here, so that what is read and what is edited
 * stay the same work.
 */
const keyOf = ({ params }: Route) => workKey(params.item.value.id);

/** A bill that is being measured: its items one by one, then its end. */
class MeasurementEditView extends Component<Props, State> {
  state: State = { isLoading: true, failure: null };
  /**
   * Set on unmounting, so that a load that ends later leaves the state alone.
   */
  private isGone = false;
  /**
   * Stands for this mounted page in `openInput`. The very object added on mounting is deleted on
   * unmounting, so it must not be replaced in between.
   */
  private place = {};
  private stopListening: (() => void) | undefined;

  componentDidMount() {
    const { navigation } = this.props;
    // Whoever is measuring goes on in the other mode.
    openInput.add(this.place);
    // What was typed into an item may have been given up there.
    this.stopListening = navigation.addListener('focus', () => this.forceUpdate());
    this.load();
  }

  /**
   * The header is not part of `render`, so it has to be set anew whenever loading starts or ends.
   * `load` sets `failure` in the same call as `isLoading`, so both are current here. The first
   * load starts with `isLoading` already true, so the header is first set when that load ends.
   */
  componentDidUpdate(_props: Props, { isLoading }: State) {
    if (isLoading !== this.state.isLoading) this.showSubmit();
  }

  componentWillUnmount() {
    this.isGone = true;
    openInput.delete(this.place);
    NetWorkUtil.showOverlay(false);
    this.stopListening?.();
  }

  private get key(): string {
    return keyOf(this.props.route);
  }

  /**
   * Serves the first load and the retry from the error view. `failure` has to be cleared at the
   * start, because `render` looks at it before `isLoading` and would go on showing the error.
   */
  private load = async () => {
    this.setState({ isLoading: true, failure: null });
    const failure = await this.props.fetchInspectionDetail(this.props.route.params.item.value.id);
    if (!this.isGone) this.setState({ isLoading: false, failure });
  };

  private showSubmit() {
    const { isLoading, failure } = this.state;
    const button = () => (
      <BarItems>
        <BarItems.RightBarItem text="提交" textStyle={styles.submit} onPress={this.submit} />
      </BarItems>
    );
    // Undefined takes the button away again during a retry, so a bill can't be submitted while it
    // isn't shown.
    this.props.navigation.setOptions({ headerRight: isLoading || failure ? undefined : button });
  }

  /**
   * The order counts: unsaved items first, then the question about a failed bill, then the
   * submission. Only a plain false without a rectification leads to the question. A result of
   * null, for a bill with an unmeasured item, goes on to `editSubmit`, which turns it down with a
   * message. Results of true, true and false without a rectification make the whole false, so
   * `askToFail` opens.
   */
  private submit = () => {
    const { navigation, work, editSubmit: submit } = this.props;
    if (!work) return;
    const unsaved = work.records.findIndex(isUnsaved);
    // Opens the first unsaved item instead of submitting. If only the third is unsaved, the index
    // is 2; -1 means there is none, and 0 is a valid hit.
    if (unsaved >= 0) return this.editRecord(unsaved);
    if (resultOf(work.records) !== false || work.info.needRectification) return submit(navigation, this.key);
    askToFail(this.editRectifyInfo, () => submit(navigation, this.key));
  };

  /**
   * The next page is given only the key, so which item is meant has to be in the store before the
   * navigation.
   */
  private editRecord = (index: number) => {
    this.props.editRecord(this.key, index);
    storage.pushNext(this.props.navigation, 'MeasurementRecordAddPage', { work: this.key });
  };

  /**
   * `edit` asks for a page that only saves the rectification and doesn't end the bill.
   */
  private editRectifyInfo = () => {
    const { navigation, work } = this.props;
    openResult(navigation, work?.records ?? [], { work: this.key, edit: true });
  };

  private renderRecord = (record: MeasurementItemRecord, index: number) => (
    <MeasurementItemCard
      key={record.itemId}
      record={record}
      isOk={record.isOk}
      hasDraft={isUnsaved(record)}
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
            storage.pushNext(this.props.navigation, 'MeasurementParticipantPage', {
              inspectionInfo: info,
              work: this.key,
            })
          }
        />
      </>
    );
  }

  /**
   * A failure wins over loading, and a work that is missing from the store shows as loading, so
   * everything below can rely on `work`.
   */
  render() {
    const { isLoading, failure } = this.state;
    const { work } = this.props;
    if (failure) return <LoadErrorView text={failure} onPress={this.load} />;
    if (isLoading || !work) return <LoadingView />;
    const { info, records } = work;
    // Null until each item has a result. The rectification card therefore shows for an unfinished
    // bill as well as for a failed one, and goes once all items have passed.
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
        {isMe(info.creatorId) && isDeletable(measurementList, info) && (
          <ButtonView
            type="quiet"
            text="删除"
            style={styles.delete}
            onClick={() => this.props.deleteInspection(this.props.navigation, info)}
          />
        )}
      </ScrollView>
    );
  }
}

const mapState = (state: MeasurementState, { route }: { route: Route }) => ({
  work: findWork(state, keyOf(route)),
});

const actions = { fetchInspectionDetail, editRecord, editSubmit, deleteInspection };

/**
 * The options are attached to the connected component, as that is what gets exported, not the
 * class inside it.
 */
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
