/*
 * Runs the form for a new measurement: it prepares the store, loads what the form needs and guards
 * the choices when the user leaves. It is reached in two ways. With an element in the route it is
 * the first page of the bill, so it resets the store and brings back kept input; without one it
 * continues with what the store already holds. Loading comes after that preparation, and the form
 * appears only once loading has ended without a message.
 */
import { Component } from 'react';
import { connect } from 'react-redux';
import type { Navigation } from '@/core/Navigation';
import { askToGiveUp } from '@/forms/askToGiveUp';
import { KeptInput } from '@/forms/KeptInput';
import { LeaveGuard } from '@/forms/LeaveGuard';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import { noteComeBack } from '@/services/bills/openCreates';
import type { RelevantModel } from '@/services/bimPages';
import { LoadErrorView } from '@/ui/lists/listParts';
import { LoadingView } from '@/ui/states/LoadingView';
import {
  type BasicInfo,
  type MeasurementState,
  type Named,
  patchBasicInfo,
  resetMeasurementCreateAction,
} from '../measurementSlices';
import { MeasurementBasicInfoForm } from './MeasurementBasicInfoForm';
import { dispatchModelInfo, fetchBasicInfo, startMeasure } from './measurementBasicInfoActions';
import { toArea, toInput } from './measurementBuilders';

interface Props {
  navigation: Navigation;
  /** With an element when the bill begins on a model. */
  route: { name: string; params?: { relevantModel?: RelevantModel; selectedPartial?: Named } };
  basicInfo: BasicInfo;
  patchBasicInfo(fields: Partial<BasicInfo>): void;
  resetMeasurementCreateAction(): void;
  /**
   * Resolves to a text to show when loading failed, or to null when it went well.
   */
  fetchBasicInfo(): Promise<string | null>;
  dispatchModelInfo(element: RelevantModel): Promise<void>;
  startMeasure(navigation: Navigation): void;
}

interface State {
  isLoading: boolean;
  message: string | null;
}

/** Sets up a new measurement. */
class MeasurementBasicInfoView extends Component<Props, State> {
  state: State = { isLoading: true, message: null };
  /**
   * Set on unmount, so that a load still under way stops before it touches the state.
   */
  private isGone = false;
  /** The first page of a new bill keeps what was chosen here; a bill that begins on a model has none. */
  private kept =
    this.element &&
    new KeptInput<Partial<BasicInfo>>('MeasurementBasicInfoPage', String(this.element.elementId));
  /** Before the user has changed anything. */
  private start: BasicInfo | null = null;

  componentDidMount() {
    this.begin();
  }

  componentWillUnmount() {
    this.isGone = true;
  }

  /**
   * A getter on the prototype, so the initializer of kept can already use it while the instance is
   * being built.
   */
  private get element(): RelevantModel | undefined {
    return this.props.route.params?.relevantModel;
  }

  private begin() {
    const { route, patchBasicInfo: patch, resetMeasurementCreateAction: reset } = this.props;
    if (this.element) {
      // The reset has to come before the patch, or it would wipe the values just set. Without an
      // element it is left out, because the store then carries the choices of the page before.
      reset();
      noteComeBack(this.kept?.input?.repeatKey);
      // Kept input is spread last and so wins over the part, element and area derived from the
      // route.
      patch({
        selectedPartial: route.params?.selectedPartial,
        relevantModel: this.element,
        areaInfo: toArea(this.element),
        ...this.kept?.input,
      });
    }
    this.load();
  }

  /**
   * Also the retry of the error view. Clearing the message first makes render fall through to the
   * loading view.
   */
  private load = async () => {
    this.setState({ isLoading: true, message: null });
    const message = await this.props.fetchBasicInfo();
    const isRestored = !!this.kept?.input;
    // Skipped for restored input, which begin has already laid over the element's own values.
    if (!message && this.element && !isRestored) await this.props.dispatchModelInfo(this.element);
    if (this.isGone) return;
    this.setState({ isLoading: false, message });
    // Taken after loading, so that what loading itself puts into the store does not count as the
    // user's change. Restored input leaves null here, which makes hasInput true even if nothing
    // more is changed.
    this.start = isRestored ? null : this.props.basicInfo;
    // Only a form that can be filled in can promise to send the bill later.
    if (!message && platform.os !== 'web') OfflineStateUtil.showOfflineAlert();
  };

  /** Whether choices would go with this page. */
  private get hasInput(): boolean {
    // Compares by reference, so it relies on the store replacing basicInfo with each change.
    // Without an element there is no kept input and the answer is false: the choices then stay in
    // the store when this page closes.
    return !!this.kept && this.start !== this.props.basicInfo;
  }

  render() {
    // The rest of the props, named actions here, hides the constant of that name below; these are
    // the connected versions, which dispatch.
    const { navigation, basicInfo, ...actions } = this.props;
    const { isLoading, message } = this.state;
    if (message) return <LoadErrorView text={message} onPress={this.load} />;
    if (isLoading) return <LoadingView />;
    return (
      <>
        <LeaveGuard
          hasInput={this.hasInput}
          ask={askToGiveUp}
          keep={() => this.kept?.keep(toInput(this.props.basicInfo))}
        />
        <MeasurementBasicInfoForm
          navigation={navigation}
          basicInfo={basicInfo}
          onChange={actions.patchBasicInfo}
          onElement={actions.dispatchModelInfo}
          onStart={() => actions.startMeasure(navigation)}
        />
      </>
    );
  }
}

const mapState = ({ measurementBasicInfo }: MeasurementState) => ({
  basicInfo: measurementBasicInfo.basicInfo,
});

const actions = {
  patchBasicInfo,
  resetMeasurementCreateAction,
  fetchBasicInfo,
  dispatchModelInfo,
  startMeasure,
};

export const MeasurementBasicInfoPage = Object.assign(connect(mapState, actions)(MeasurementBasicInfoView), {
  navigationOptions: { title: '新建实测实量单据' },
});
