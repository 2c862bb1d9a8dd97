import { Component } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { connect } from 'react-redux';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { askToGiveUp } from '@/forms/askToGiveUp';
import { takeBack } from '@/forms/takeBack';
import { AppTheme } from '@/framework/AppTheme';
import { getPartials } from '@/services/measurementService';
import { SelectableGridView } from '@/ui/rows/SelectableGridView';
import { Loaded } from '@/ui/states/Loaded';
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

const fetchPartials = async () => {
  const partials: Named[] = (await getPartials())?.data ?? [];
  return partials.length > 0 ? partials : null;
};

/** Where a new measurement begins: with a part of the works. */
class MeasurementPartialView extends Component<Props> {
  private stopBack: (() => void) | null = null;

  componentDidMount() {
    const { navigation, route, resetMeasurementCreateAction: reset } = this.props;
    this.stopBack = takeBack(navigation, route.name, this.goBack);
    reset();
  }

  componentWillUnmount() {
    this.stopBack?.();
  }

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

  private renderPartials = (partials: Named[]) => (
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

  render() {
    return (
      <Loaded
        fetchData={fetchPartials}
        render={this.renderPartials}
        describeFailure={async () => ({ text: '获取分部分项工程信息失败' })}
        missingText="未获取到分部分项工程信息"
      />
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
