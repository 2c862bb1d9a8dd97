/*
 * Loads one bill by its id and shows its recorded sections below a coloured band. The header is
 * built twice by the same function: first from the item in the route, then from the loaded bill,
 * so that its colour and badge follow the state just fetched. Loaded connects the parts: it gets
 * the data from fetchData, reports it to showState and draws it with renderBill. The band takes
 * its colour from the same function as the header, so the two look like one surface.
 */
import { useIsFocused } from '@react-navigation/native';
import { Component } from 'react';
import { ScrollView, StatusBar, StyleSheet, Text, View } from 'react-native';
import { type FacilityAcceptanceInfo, type FacilityBill, getFacilityDetail } from '@/api/facility';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { describeLoadFailure } from '@/forms/describeLoadFailure';
import { AppTheme } from '@/framework/AppTheme';
import { BarItems } from '@/ui/bars/BarItems';
import { Loaded, type PullControl } from '@/ui/states/Loaded';
import { FacilityStepSections } from './FacilityStepSections';
import { toQcStateShow, toQcStateShowColor } from './facilityStates';

interface Props {
  navigation: Navigation;
  /** A model knows no more of the bill than its id. */
  route: { params: { item: { value: Pick<FacilityBill, 'id'> & Partial<FacilityBill> } } };
}

/**
 * For a state without a text the comparison gives false, which React draws as nothing, so no empty
 * badge appears.
 */
const StateBadge = ({ qcState }: Partial<FacilityBill>) =>
  toQcStateShow(qcState) !== '' && <Text style={styles.badge}>{toQcStateShow(qcState)}</Text>;

/** The bar has the colour of the bill's state, which is too bright for white signs. */
const headerOptions = (navigation: Navigation, { qcState }: Partial<FacilityBill>) => ({
  title: '',
  headerStyle: {
    backgroundColor: toQcStateShowColor(qcState),
    elevation: 0,
    shadowOpacity: 0,
    borderBottomWidth: 0,
  },
  headerLeft: () => <BarItems navigation={navigation} />,
  headerRight: () => <StateBadge qcState={qcState} />,
});

/**
 * Drawn only while the page has the focus, since a page lower in the stack can stay mounted and
 * would go on setting the bar style. It is a component of its own because a hook cannot be called
 * in the class below.
 */
const BrightStatusBar = () => useIsFocused() && <StatusBar barStyle="light-content" />;

/** The entry of a material or piece of equipment, with all that the parties have recorded of it. */
export class FacilityDetailPage extends Component<Props> {
  /**
   * Runs before anything is loaded. If the route holds only an id, qcState is undefined here and
   * the header is provisional until showState replaces it.
   */
  static navigationOptions = ({ navigation, route }: Props) =>
    headerOptions(navigation, route.params.item.value);

  /**
   * Takes nothing but the id from the route; everything shown in the page body comes from the
   * answer.
   */
  private fetchData = async () =>
    (await getFacilityDetail(storage.loadProject(), this.props.route.params.item.value.id)).data;

  /**
   * Uses the loaded bill and not the item of the route, which may hold an older state or none.
   */
  private showState = ({ acceptanceInfo }: FacilityAcceptanceInfo) => {
    const { navigation } = this.props;
    navigation.setOptions(headerOptions(navigation, acceptanceInfo));
  };

  private renderBill = (info: FacilityAcceptanceInfo, refreshControl?: PullControl) => {
    const { name, qcState } = info.acceptanceInfo;
    return (
      <ScrollView refreshControl={refreshControl} contentContainerStyle={styles.page}>
        <View style={[styles.band, { backgroundColor: toQcStateShowColor(qcState) }]}>
          <Text style={styles.name}>{name}</Text>
        </View>
        <View style={styles.sections}>
          <FacilityStepSections facilityAcceptanceInfo={info} navigation={this.props.navigation} />
        </View>
      </ScrollView>
    );
  };

  render() {
    return (
      <>
        <BrightStatusBar />
        <Loaded
          missingText="未获取到材设验收单信息"
          fetchData={this.fetchData}
          describeFailure={describeLoadFailure}
          onLoaded={this.showState}
          render={this.renderBill}
        />
      </>
    );
  }
}

/**
 * The band's bottom padding and the negative margin of the sections belong together: 40 of padding
 * less 38 of overlap lets the sections begin 2 below the name. Change one without the other and
 * the first section covers the name or leaves the band.
 */
const styles = StyleSheet.create({
  page: { paddingBottom: 24 },
  badge: {
    marginRight: AppTheme.pageMargin,
    paddingVertical: 4,
    paddingHorizontal: 12,
    borderRadius: 14,
    overflow: 'hidden',
    fontSize: 14,
    lineHeight: 20,
    color: AppTheme.textColor,
    backgroundColor: 'rgba(255,255,255,0.2)',
  },
  band: { paddingTop: 4, paddingBottom: 40, paddingHorizontal: AppTheme.pageMargin + 4 },
  name: { fontSize: 22, lineHeight: 30, fontWeight: 'bold', color: AppTheme.textColor },
  // The first section lies over the band.
  sections: { marginTop: -38 },
});
