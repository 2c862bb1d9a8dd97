import { Component } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { connect } from 'react-redux';
import { askToGiveUp } from '@/bills/askToGiveUp';
import { takeBack } from '@/bills/takeBack';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { getPartials } from '@/services/measurementService';
import { LoadingView } from '@/ui/LoadingView';
import { LoadErrorView } from '@/ui/listParts';
import { SelectableGridView } from '@/ui/SelectableGridView';
import {
  type BasicInfo,
  type MeasurementState,
  type Named,
  patchBasicInfo,
  resetMeasurementCreateAction,
} from '../measurementSlices';

interface Props {
  navigation: Navigation;
  route: { name: string };
  basicInfo: BasicInfo;
  patchBasicInfo(fields: Partial<BasicInfo>): void;
  resetMeasurementCreateAction(): void;
}

interface State {
  partials: Named[] | null;
  message: string | null;
}

/** Where a new measurement begins: with a part of the works. */
class MeasurementPartialView extends Component<Props, State> {
  state: State = { partials: null, message: null };
  private stopBack: (() => void) | null = null;

  componentDidMount() {
    const { navigation, route, resetMeasurementCreateAction: reset } = this.props;
    this.stopBack = takeBack(navigation, route.name, this.goBack);
    reset();
    this.load();
  }

  componentWillUnmount() {
    this.stopBack?.();
    this.stopBack = null;
  }

  private load = async () => {
    this.setState({ partials: null, message: null });
    const answer = await getPartials().catch(() => 'failed' as const);
    if (!this.stopBack) return;
    if (answer === 'failed') return this.setState({ message: '获取分部分项工程信息失败' });
    const partials = answer?.data ?? [];
    this.setState({ partials, message: partials.length > 0 ? null : '未获取到分部分项工程信息' });
  };

  private goBack = () => {
    const { navigation, basicInfo } = this.props;
    const leave = () => storage.goBack(navigation);
    if (basicInfo.areaInfo.selectedFloor || basicInfo.selectedItems.length > 0) askToGiveUp(leave);
    else leave();
  };

  /** The items belong to their part of the works; everything else stays for the next one. */
  private choose = (selectedPartial: Named) => {
    const { navigation, basicInfo, patchBasicInfo: patch } = this.props;
    if (selectedPartial.id !== basicInfo.selectedPartial?.id)
      patch({ selectedPartial, selectedItems: [], selectedElementType: undefined });
    storage.pushNext(navigation, 'MeasurementBasicInfoPage');
  };

  render() {
    const { partials, message } = this.state;
    if (message) return <LoadErrorView text={message} onPress={this.load} />;
    if (!partials) return <LoadingView />;
    return (
      <ScrollView contentContainerStyle={styles.page}>
        <View style={styles.card}>
          <SelectableGridView
            data={partials}
            numColumns={2}
            getItemText={({ name }) => name}
            isSelected={({ id }) => id === this.props.basicInfo.selectedPartial?.id}
            onItemSelected={this.choose}
          />
        </View>
      </ScrollView>
    );
  }
}

const mapState = ({ measurementBasicInfo }: MeasurementState) => ({
  basicInfo: measurementBasicInfo.basicInfo,
});

export const MeasurementPartialPage = Object.assign(
  connect(mapState, { patchBasicInfo, resetMeasurementCreateAction })(MeasurementPartialView),
  { navigationOptions: { title: '选择分部分项工程', gestureEnabled: false } },
);

const styles = StyleSheet.create({
  page: { padding: AppTheme.pageMargin },
  card: {
    padding: AppTheme.pageMargin,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
});
