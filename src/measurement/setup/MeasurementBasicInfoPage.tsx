import { Component } from 'react';
import { connect } from 'react-redux';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { askToGiveUp } from '@/forms/askToGiveUp';
import { isWriting } from '@/forms/oneWrite';
import { takeBack } from '@/forms/takeBack';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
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

interface Props {
  navigation: Navigation;
  /** With an element when the bill begins on a model. */
  route: { name: string; params?: { relevantModel?: RelevantModel; selectedPartial?: Named } };
  basicInfo: BasicInfo;
  patchBasicInfo(fields: Partial<BasicInfo>): void;
  resetMeasurementCreateAction(): void;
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
  private stopBack: (() => void) | null = null;
  /** Before the user has changed anything. */
  private start: BasicInfo | null = null;

  componentDidMount() {
    const { navigation, route } = this.props;
    this.stopBack = takeBack(navigation, route.name, this.goBack);
    if (platform.os !== 'web') OfflineStateUtil.showOfflineAlert();
    this.begin();
  }

  componentWillUnmount() {
    this.stopBack?.();
    this.stopBack = null;
  }

  private get element(): RelevantModel | undefined {
    return this.props.route.params?.relevantModel;
  }

  private begin() {
    const { route, patchBasicInfo: patch, resetMeasurementCreateAction: reset } = this.props;
    if (this.element) {
      const { buildingId: id, buildingName: name = '' } = this.element;
      reset();
      patch({
        selectedPartial: route.params?.selectedPartial,
        relevantModel: this.element,
        areaInfo: id ? { selectedBuilding: { id, name } } : {},
      });
    }
    this.load();
  }

  private load = async () => {
    this.setState({ isLoading: true, message: null });
    const message = await this.props.fetchBasicInfo();
    if (!message && this.element) await this.props.dispatchModelInfo(this.element);
    if (!this.stopBack) return;
    this.setState({ isLoading: false, message });
    this.start = this.props.basicInfo;
  };

  /** The first page of a new bill keeps what was chosen here; without it the choices would go. */
  private goBack = () => {
    if (isWriting()) return;
    const { navigation, basicInfo } = this.props;
    const leave = () => storage.goBack(navigation);
    if (this.element && this.start && this.start !== basicInfo) askToGiveUp(leave);
    else leave();
  };

  render() {
    const { navigation, basicInfo, ...actions } = this.props;
    const { isLoading, message } = this.state;
    if (message) return <LoadErrorView text={message} onPress={this.load} />;
    if (isLoading) return <LoadingView />;
    return (
      <MeasurementBasicInfoForm
        navigation={navigation}
        basicInfo={basicInfo}
        onChange={actions.patchBasicInfo}
        onElement={actions.dispatchModelInfo}
        onStart={() => actions.startMeasure(navigation)}
      />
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
  navigationOptions: { title: '新建实测实量单据', gestureEnabled: false },
});
