/*
 * Collects the deadline, company and person for rectifying a bill, and writes them either alone or
 * together with the end of the bill. The choices start from kept input or else from the bill, and
 * `load` then adds the companies to pick from. Changes go through `choose`, which also marks the
 * form as changed, and `keep` hands the choices to `KeptInput`. Saving and submitting share
 * `conclude`, which checks the choices and passes one rectification to whichever action was
 * pressed.
 */
import { Component } from 'react';
import { StyleSheet } from 'react-native';
import { connect } from 'react-redux';
import type { Supporter } from '@/api/projectBasics';
import type { RectificationData, ResponsiblePerson } from '@/bills/create/checks';
import { findById, withOwnUnit } from '@/bills/create/places';
import { ResponsiblePersonRow } from '@/bills/create/ResponsiblePersonRow';
import type { Id } from '@/core/billTypes';
import type { Judgement, MeasurementInfo } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { KeptInput } from '@/forms/KeptInput';
import { refuse } from '@/forms/refuse';
import { AppTheme } from '@/framework/AppTheme';
import { fromToday } from '@/services/measurementDeadline';
import { getSupporters } from '@/services/qualityService';
import { BarItems } from '@/ui/bars/BarItems';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { LoadErrorView } from '@/ui/lists/listParts';
import { ActionSheetSelectRow } from '@/ui/rows/ActionSheetSelectRow';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LoadingView } from '@/ui/states/LoadingView';
import { ResultRow } from '../detail/ResultRow';
import { findWork, type MeasurementState } from '../measurementSlices';
import { describeMissing } from '../setup/measurementBuilders';
import { DeadlineRows } from './DeadlineRows';
import { deleteInspection } from './deleteInspection';
import { editSubmit, saveInspection } from './measurementDetailActions';
import { type Rectification, resultOf } from './measurementRecords';

interface Route {
  name: string;
  /** With `edit` only who has to rectify the bill is set; otherwise the page also ends it. */
  params: { work: string; edit?: boolean };
}

/**
 * One shape for both actions, so that `conclude` can take either. For `editSubmit`, null is not
 * the same as leaving the argument out: null says that nobody has to rectify the bill, while
 * undefined falls back to what the bill already holds.
 */
type Conclude = (navigation: Navigation, key: string, rectification: Rectification | null) => void;

interface Props {
  navigation: Navigation;
  route: Route;
  info: MeasurementInfo;
  isOk: Judgement;
  saveInspection: Conclude;
  editSubmit: Conclude;
  deleteInspection(navigation: Navigation, info: MeasurementInfo): void;
}

/**
 * The part of the state that is kept as input. The companies stay out of it, because they are
 * fetched each time the page opens.
 */
interface Choices {
  data: RectificationData;
  unitId?: Id | null;
  person: ResponsiblePerson;
}

interface State extends Choices {
  /** Null until they are loaded. */
  units: Supporter[] | null;
  /**
   * Tells a failed load from a running one, since `units` is null in both cases.
   */
  hasFailed: boolean;
}

/**
 * Rectification starts switched on, whatever the bill says about it. The person is taken over
 * field by field, with a null id turned into undefined.
 */
const openChoices = (info: MeasurementInfo): Choices => ({
  data: { needRectification: true, date: fromToday(info.lastRectificationDate) },
  unitId: info.constructionCompanyId as Id | null,
  person: {
    userId: (info.responsibleUserId as Id | null) ?? undefined,
    name: info.responsibleUserName as string,
    title: info.responsibleUserTitle as string,
  },
});

/** Who has to rectify what has failed, and until when. */
class MeasurementResultView extends Component<Props, State> {
  /**
   * Has to stay above `state` and `hasChanged`: fields are initialised in the order they are
   * written, and both of those read it.
   */
  private kept = new KeptInput<Choices>('MeasurementResultPage', this.props.route.params.work);
  /**
   * The bill is read only once, here; later changes of `info` don't overwrite what the user has
   * chosen.
   */
  state: State = { ...(this.kept.input ?? openChoices(this.props.info)), units: null, hasFailed: false };
  /**
   * Kept input counts as a change from the start. The field needs no render of its own, because
   * `choose` sets it just before calling `setState`.
   */
  private hasChanged = !!this.kept.input;
  private isGone = false;

  componentDidMount() {
    const { navigation, route } = this.props;
    // With `edit`, saving moves into the header and the footer is left out; otherwise the title
    // changes and the footer holds the buttons.
    navigation.setOptions(route.params.edit ? { headerRight: this.renderSave } : { title: '测量结果' });
    this.load();
  }

  componentWillUnmount() {
    this.isGone = true;
  }

  /**
   * A failed request becomes null and leads to the error view, whose retry comes back here; an
   * empty list is no failure. A company that is already set wins over the first one fetched. If
   * there is neither, the id stays undefined and `findFault` asks for it. The deadline and the
   * person are left as they are.
   */
  private load = async () => {
    this.setState({ hasFailed: false });
    const units = await getSupporters(storage.loadProject()).catch(() => null);
    if (this.isGone) return;
    if (!units) return this.setState({ hasFailed: true });
    const { constructionCompanyId: id, constructionCompanyName: name }: Rectification = this.props.info;
    // Mostly there is only one.
    this.setState(({ unitId }) => ({
      units: withOwnUnit(units, id, name),
      unitId: unitId ?? units[0]?.id,
    }));
  };

  /**
   * `setState` merges only the top level, so `data` and `person` have to be passed whole. Picking
   * a company passes an empty person along, so that nobody chosen for the former one remains.
   */
  private choose = (changes: Partial<Choices>) => {
    this.hasChanged = true;
    this.setState(changes as Choices);
  };

  private keep = () => {
    const { data, unitId, person } = this.state;
    return this.kept.keep({ data, unitId, person });
  };

  /**
   * Only a result of true rules rectification out; null counts like false here.
   */
  private get needsRectification(): boolean {
    return !!this.state.data.needRectification && !this.props.isOk;
  }

  /**
   * With rectification switched off nothing can be missing, however little is filled in. With a
   * date and a company but no person, the message names `责任人` alone.
   */
  private findFault(): string | null {
    const { data, person, unitId } = this.state;
    if (!this.needsRectification) return null;
    const missing = [!data.date && '整改时间', !unitId && '责任单位', !person.userId && '责任人'].filter(
      part => !!part,
    ) as string[];
    return missing.length > 0 ? describeMissing(missing) : null;
  }

  /**
   * A fault ends it before anything is written. The deadline goes through `fromToday` once more,
   * as the day may have changed while the page was open.
   */
  private conclude = (write: Conclude) => {
    const fault = this.findFault();
    if (fault) return refuse(fault);
    const { navigation, route } = this.props;
    const { data, person, units, unitId } = this.state;
    // The state holds only the company's id, so its name is looked up in the loaded list. A name
    // that isn't found stays undefined, which `toStateInfo` later turns into null.
    const rectification = {
      lastRectificationDate: fromToday(data.date),
      constructionCompanyId: unitId,
      constructionCompanyName: findById(units ?? [], unitId)?.name,
      responsibleUserId: person.userId,
      responsibleUserName: person.name,
      responsibleUserTitle: person.title,
    };
    // Null drops all the choices at once, even those still filled in behind a switched-off
    // rectification.
    write(navigation, route.params.work, this.needsRectification ? rectification : null);
  };

  private renderSave = () => (
    <BarItems>
      <BarItems.RightBarItem
        text="保存"
        textStyle={{ fontWeight: '600', color: AppTheme.primaryColor }}
        onPress={() => this.conclude(this.props.saveInspection)}
      />
    </BarItems>
  );

  /**
   * Submitting and saving go through the check in `conclude`; deleting skips it, as it needs no
   * filled form.
   */
  private renderButtons() {
    const {
      navigation,
      info,
      saveInspection: save,
      editSubmit: submit,
      deleteInspection: remove,
    } = this.props;
    return (
      <FormFooter>
        <ActionButton text="提交" onPress={() => this.conclude(submit)} />
        <ButtonView type="quiet" text="保存" onClick={() => this.conclude(save)} />
        <ButtonView type="quiet" text="删除" style={styles.last} onClick={() => remove(navigation, info)} />
      </FormFooter>
    );
  }

  private renderRectification(units: Supporter[]) {
    const { data, person, unitId } = this.state;
    // A company that isn't in the list leaves the selection at -1 and the person row without a
    // unit.
    const unit = findById(units, unitId);
    return (
      <>
        <DeadlineRows data={data} onChange={changed => this.choose({ data: changed })} />
        {data.needRectification && (
          <KLVListRow>
            <ActionSheetSelectRow
              title="责任单位"
              initial
              showRequired
              dataList={units}
              selectIndex={unit ? units.indexOf(unit) : -1}
              selectCallback={chosen => this.choose({ unitId: chosen?.id, person: {} })}
            />
            <ResponsiblePersonRow
              unitId={unit?.coperationId}
              value={person}
              onChange={chosen => this.choose({ person: chosen })}
            />
          </KLVListRow>
        )}
      </>
    );
  }

  render() {
    const { units, hasFailed } = this.state;
    const { route, isOk } = this.props;
    if (hasFailed) return <LoadErrorView text="获取责任单位失败" onPress={this.load} />;
    if (!units) return <LoadingView />;
    const isEnd = !route.params.edit;
    return (
      <FormPage hasInput={this.hasChanged} keep={this.keep} footer={isEnd && this.renderButtons()}>
        {isEnd && <ResultRow isOk={isOk} />}
        {!isOk && this.renderRectification(units)}
      </FormPage>
    );
  }
}

/**
 * Without a work in the store, the page gets an empty bill and no records, for which `resultOf`
 * gives null.
 */
const mapState = (state: MeasurementState, { route }: { route: Route }) => {
  const { info = {}, records = [] } = findWork(state, route.params.work) ?? {};
  return { info, isOk: resultOf(records) };
};

export const MeasurementResultPage = Object.assign(
  connect(mapState, { saveInspection, editSubmit, deleteInspection })(MeasurementResultView),
  { navigationOptions: { title: '整改信息' } },
);

const styles = StyleSheet.create({ last: { marginVertical: 8 } });
