/*
 * Starts a new measurement by letting the user choose a part of the works. On mount it empties the
 * store and fills it again from kept input and, if the bill begins on a drawing, from the point in
 * the route. Choosing a part writes it to the store and opens MeasurementBasicInfoPage, which goes
 * on from there. A guard around the page can keep the store's choices for a later visit.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { connect } from 'react-redux';
import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { askToGiveUp } from '@/forms/askToGiveUp';
import { KeptInput } from '@/forms/KeptInput';
import { LeaveGuard } from '@/forms/LeaveGuard';
import { AppTheme } from '@/framework/AppTheme';
import { NotCached, requireCached } from '@/services/basicData/NotCached';
import { noteComeBack } from '@/services/bills/openCreates';
import type { RelevantBlueprint } from '@/services/bimPages';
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
import { toArea, toInput } from './measurementBuilders';

interface Props {
  navigation: Navigation;
  /** With a point when the bill begins on a drawing. */
  route: { params?: { relevantBlueprint?: RelevantBlueprint } };
  basicInfo: BasicInfo;
  patchBasicInfo(fields: Partial<BasicInfo>): void;
  resetMeasurementCreateAction(): void;
}

/**
 * An empty list becomes null, so that Loaded can tell it from parts to draw. A NotCached error is
 * not caught here; it reaches describeFailure below, which shows its own message.
 */
const fetchPartials = async () => {
  const partials: Named[] = requireCached(await getPartials())?.data ?? [];
  return partials.length > 0 ? partials : null;
};

/** Where a new measurement begins: with a part of the works. */
class MeasurementPartialView extends Component<Props> {
  private kept = new KeptInput<Partial<BasicInfo>>('MeasurementPartialPage');

  componentDidMount() {
    const { route, patchBasicInfo: patch, resetMeasurementCreateAction: reset } = this.props;
    const { relevantBlueprint } = route.params ?? {};
    this.kept.isPlaced = !!relevantBlueprint;
    // Clears what an earlier bill left in the store; it has to run before the patch, which fills
    // the store anew.
    reset();
    // The area is taken out of the kept input to give it an empty default, since its building is
    // read next.
    const { areaInfo = {}, ...input } = this.kept.input ?? {};
    // Holds only if the drawing names a building: kept 5 against 6 is elsewhere, 5 against 5 is
    // not, and a drawing without a building id leaves the kept area alone.
    const isElsewhere =
      relevantBlueprint?.buildingId && !isSameId(areaInfo.selectedBuilding?.id, relevantBlueprint.buildingId);
    noteComeBack(input.repeatKey);
    // Later spreads win: the new point replaces a kept one, and an area elsewhere replaces the
    // kept area. A condition that does not hold spreads nothing.
    patch({
      ...input,
      areaInfo,
      ...(relevantBlueprint && { relevantBlueprint }),
      // What comes back may be about an element of another building.
      ...(isElsewhere && { areaInfo: toArea(relevantBlueprint), relevantModel: {} }),
    });
  }

  /**
   * A part alone, or a building without a floor, is not counted as input worth asking about.
   */
  private get hasInput(): boolean {
    const { areaInfo, selectedItems } = this.props.basicInfo;
    return !!areaInfo.selectedFloor || selectedItems.length > 0;
  }

  /** The items and their parties belong to their part of the works; everything else stays for the next one. */
  private choose = (selectedPartial: Named) => {
    const { navigation, basicInfo, patchBasicInfo: patch } = this.props;
    // Tapping the same part again changes nothing, so the user can go back and forth without
    // losing the items. Another part clears items, element type and participants, while area,
    // element and drawing point remain.
    if (selectedPartial.id !== basicInfo.selectedPartial?.id)
      patch({ selectedPartial, selectedItems: [], selectedElementType: undefined, selectedParticipants: [] });
    // Pushed without an element in the route, so the next page neither resets the store nor keeps
    // input itself; that remains the task of this page.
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

  /**
   * The guard stands beside Loaded and not inside it, so it is there while the parts are loading
   * or have failed to load. Its keep callback reads the props when called and thus takes the
   * latest choices.
   */
  render() {
    return (
      <>
        <LeaveGuard
          hasInput={this.hasInput}
          ask={askToGiveUp}
          keep={() => this.kept.keep(toInput(this.props.basicInfo))}
        />
        <Loaded
          fetchData={fetchPartials}
          render={this.renderPartials}
          describeFailure={async error => ({
            text: error instanceof NotCached ? error.message : '获取分部分项工程信息失败',
          })}
          missingText="未获取到分部分项工程信息"
        />
      </>
    );
  }
}

const mapState = ({ measurementBasicInfo }: MeasurementState) => ({
  basicInfo: measurementBasicInfo.basicInfo,
});

export const MeasurementPartialPage = Object.assign(
  connect(mapState, { patchBasicInfo, resetMeasurementCreateAction })(MeasurementPartialView),
  { navigationOptions: { title: '选择分部分项工程' } },
);

const styles = StyleSheet.create({
  page: { padding: AppTheme.pageMargin },
  card: {
    padding: AppTheme.pageMargin,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
});
