/*
 * Offers the measurement items that fit the chosen part of the works and element type, in
 * expandable groups with checkboxes. The selection is copied from the store when the page is built
 * and then changed only in local state. The confirm button in the header writes it back and closes
 * the page; leaving any other way drops the changes.
 */
import { Component } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { connect } from 'react-redux';
import type { MeasurementItem } from '@/api/measurement';
import { SmallButton } from '@/bills/list/SmallButton';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { BarItems } from '@/ui/bars/BarItems';
import { Icon } from '@/ui/icons/icons';
import { ExpandableItemView } from '@/ui/rows/ExpandableItemView';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { type BasicInfo, type MeasurementState, patchBasicInfo } from '../measurementSlices';
import { findItemGroups, type ItemGroup } from './itemGroups';

type Items = BasicInfo['selectedItems'];

interface Props {
  navigation: Navigation;
  basicInfo: BasicInfo;
  patchBasicInfo(fields: Partial<BasicInfo>): void;
}

/**
 * Compares ids and not objects, because the selection holds small copies of the items and not the
 * items themselves.
 */
const has = (items: Items, { id }: Pick<MeasurementItem, 'id'>) => items.some(item => item.id === id);

/** What will be measured, out of all items of the chosen part of the works. */
class MeasurementItemListView extends Component<Props, { selected: Items }> {
  /**
   * The starting selection is the store's own array, so it must be replaced and not changed in
   * place, as flip does.
   */
  state = { selected: this.props.basicInfo.selectedItems };
  /**
   * Worked out once per visit; a later change of part or element type in the store would not
   * regroup an open page.
   */
  private groups = this.findGroups();

  componentDidMount() {
    // Setting the header once is enough: confirm is bound to the instance and reads the state at
    // the moment of the tap, not at the time the button was made.
    this.props.navigation.setOptions({
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem text="确定" textStyle={styles.confirm} onPress={this.confirm} />
        </BarItems>
      ),
    });
  }

  private findGroups(): ItemGroup[] {
    const { itemNodes, selectedPartial, selectedElementType } = this.props.basicInfo;
    return findItemGroups(itemNodes, selectedPartial?.id, selectedElementType?.elementTypeId);
  }

  private confirm = () => {
    this.props.patchBasicInfo({ selectedItems: this.state.selected });
    storage.goBack(this.props.navigation);
  };

  /**
   * Works from the previous state, so quick taps in a row do not overwrite each other. With 1 and
   * 2 selected, flipping 2 leaves 1, and flipping 3 gives 1, 2, 3 in the order of the taps. Only
   * id and name are stored, which is what the form's tags and count use.
   */
  private flip = ({ id, name }: MeasurementItem) =>
    this.setState(({ selected }) => ({
      selected: has(selected, { id }) ? selected.filter(item => item.id !== id) : [...selected, { id, name }],
    }));

  /**
   * A row has two separate targets: the checkbox flips the item, while the button opens its
   * standard and leaves the selection alone. The detail page gets the item with its id repeated as
   * itemId.
   */
  private renderItem = (item: MeasurementItem) => {
    const isSelected = has(this.state.selected, item);
    return (
      <View key={item.id} style={styles.row}>
        <Pressable
          role="checkbox"
          aria-checked={isSelected}
          accessibilityLabel={item.name}
          style={styles.choice}
          onPress={() => this.flip(item)}
        >
          <Icon name={isSelected ? 'icon_model_blue_btn_selected' : 'icon_model_gray_btn_unselected'} />
          <Text style={styles.name}>{item.name}</Text>
        </Pressable>
        <SmallButton
          icon="icon_benchmark"
          label={`查看${item.name}的标准`}
          onPress={() =>
            storage.pushNext(null, 'MeasurementItemDetailPage', { item: { ...item, itemId: item.id } })
          }
        />
      </View>
    );
  };

  /**
   * With several groups, those that hold a selected item are expanded. If one group has items 1 to
   * 3, another 4 to 6, and 5 is selected, only the second is.
   */
  private renderGroup = ({ id, name, items }: ItemGroup) => (
    <KLVListRow key={id}>
      <ExpandableItemView
        // One group needs no choice between several.
        expand={this.groups.length === 1 || items.some(item => has(this.state.selected, item))}
        title={<Text style={styles.group}>{name}</Text>}
      >
        {items.map(this.renderItem)}
      </ExpandableItemView>
    </KLVListRow>
  );

  render() {
    return <ScrollView contentContainerStyle={styles.page}>{this.groups.map(this.renderGroup)}</ScrollView>;
  }
}

const mapState = ({ measurementBasicInfo }: MeasurementState) => ({
  basicInfo: measurementBasicInfo.basicInfo,
});

export const MeasurementItemListPage = Object.assign(
  connect(mapState, { patchBasicInfo })(MeasurementItemListView),
  { navigationOptions: { title: '实测细项' } },
);

/**
 * The choice style repeats the row's minimum height and takes the width left over, so a tap
 * anywhere beside the button flips the item.
 */
const styles = StyleSheet.create({
  page: { paddingBottom: 24 },
  confirm: { fontWeight: '600', color: AppTheme.primaryColor },
  group: {
    paddingVertical: 12,
    paddingHorizontal: AppTheme.pageMargin,
    fontSize: 16,
    fontWeight: '600',
    color: AppTheme.textColor,
  },
  row: {
    minHeight: AppTheme.rowHeight,
    flexDirection: 'row',
    alignItems: 'center',
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  choice: {
    flex: 1,
    minHeight: AppTheme.rowHeight,
    paddingLeft: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
  name: { flex: 1, fontSize: 16, color: AppTheme.textColor },
});
