/*
 * Lets the user pick one element type from a list divided into specialties. The types are fetched
 * for the current project, grouped by the first part of their full name and drawn as sections. A
 * tap hands the type, or undefined to clear it, to the store action and closes the page, so
 * nothing is held here and the form reads the result from the store.
 */
import { Component } from 'react';
import { SectionList, StyleSheet, Text } from 'react-native';
import { connect } from 'react-redux';
import type { ElementType } from '@/api/measurement';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { getElementTypeList } from '@/services/measurementService';
import { groupRows, type Section } from '@/ui/lists/paging';
import { ChoiceRow } from '@/ui/overlays/ChoiceList';
import { Loaded } from '@/ui/states/Loaded';
import type { BasicInfo, MeasurementState } from '../measurementSlices';
import { filterMeaurementItems } from './measurementBasicInfoActions';

interface Props {
  navigation: Navigation;
  chosen: BasicInfo['selectedElementType'];
  filterMeaurementItems(type: BasicInfo['selectedElementType']): void;
}

/**
 * The text before the first underscore: "A_B_C" gives "A", and a name without an underscore is its
 * own specialty. A type without fullName falls under the empty string.
 */
const specialtyOf = ({ fullName = '' }: ElementType) => fullName.split('_')[0];

/**
 * An empty list and an answer without data both become null instead of an empty set of sections,
 * so that Loaded can tell "nothing there" from a list to draw.
 */
const fetchTypes = async () => {
  const types: ElementType[] = (await getElementTypeList(storage.loadProject()))?.data ?? [];
  return types.length > 0 ? groupRows(types, specialtyOf) : null;
};

/** The kinds of elements, by specialty; the items to be measured follow from the choice. */
class MeasurementElementTypeView extends Component<Props> {
  private choose = (type: ElementType) => {
    const { navigation, chosen, filterMeaurementItems: filter } = this.props;
    // The chosen one is taken back by another tap.
    filter(type.elementTypeId === chosen?.elementTypeId ? undefined : type);
    // The choice is dispatched first, so the store has been told before the form is seen again.
    storage.goBack(navigation);
  };

  /**
   * Selection is matched by elementTypeId, the same field choose compares, so the marked row is
   * the one that another tap clears.
   */
  private renderType = ({ item }: { item: ElementType }) => (
    <ChoiceRow
      text={item.name}
      isSelected={item.elementTypeId === this.props.chosen?.elementTypeId}
      onPress={() => this.choose(item)}
    />
  );

  /**
   * The section key is what specialtyOf returned, and it serves as the heading as it is.
   */
  private renderTypes = (sections: Section<ElementType>[]) => (
    <SectionList
      sections={sections}
      stickySectionHeadersEnabled
      keyExtractor={({ id }) => String(id)}
      renderItem={this.renderType}
      renderSectionHeader={({ section }) => <Text style={styles.specialty}>{section.key}</Text>}
    />
  );

  render() {
    return (
      <Loaded
        fetchData={fetchTypes}
        render={this.renderTypes}
        describeFailure={async () => ({ text: '获取构件类型列表失败' })}
        missingText="未获取到构件类型列表"
      />
    );
  }
}

const mapState = ({ measurementBasicInfo }: MeasurementState) => ({
  chosen: measurementBasicInfo.basicInfo.selectedElementType,
});

export const MeasurementElementTypePage = Object.assign(
  connect(mapState, { filterMeaurementItems })(MeasurementElementTypeView),
  { navigationOptions: { title: '构件类型' } },
);

/**
 * Sticky headings stay in place while rows scroll beneath them, hence a background of their own.
 */
const styles = StyleSheet.create({
  specialty: {
    paddingTop: 14,
    paddingBottom: 8,
    paddingHorizontal: 16,
    fontSize: 14,
    color: AppTheme.secondTextColor,
    backgroundColor: AppTheme.pageColor,
  },
});
