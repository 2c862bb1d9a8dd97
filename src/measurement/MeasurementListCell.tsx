/*
 * Draws one measurement as a card in a bill list. The row comes in through `entry`, and `kind`
 * supplies the title and takes part in choosing the buttons. Pressing the card or its detail link
 * opens the bill, while pressing the title only folds the item results in or out. Buttons go
 * through `act`, which keeps qualifying for itself and leaves the other actions to the code shared
 * by the bill lists.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { connect } from 'react-redux';
import { CardButton } from '@/bills/list/CardButton';
import { CardBar, CardFrame } from '@/bills/list/CardFrame';
import type { CardProps } from '@/bills/list/ListKind';
import { openBill } from '@/bills/list/openBill';
import type { RowAction } from '@/bills/list/rowActions';
import { takeAction } from '@/bills/list/takeAction';
import { StateMark } from '@/bills/StateMark';
import type { Id } from '@/core/billTypes';
import type { MeasurementListRow } from '@/core/measurementTypes';
import { AppTheme, readable } from '@/framework/AppTheme';
import { toMeasurementQualifiedColor, toMeasurementQualifiedName } from '@/framework/billStates';
import { CardTitle } from '@/ui/Card';
import { Icon } from '@/ui/icons/icons';
import { askToQualify, findMeasurementActions, qualifiedData } from './measurementRowActions';

interface Props extends CardProps {
  qualifiedData(id: Id): void;
}

/** A measurement in a list: where it was made and, on demand, how its items have turned out. */
class MeasurementListCellView extends Component<Props, { isOpen: boolean }> {
  /**
   * Belongs to this card alone: it starts folded, and is folded again whenever the card is mounted
   * anew.
   */
  state = { isOpen: false };

  /**
   * Names the type of the row, which the entry holds as its `value`.
   */
  private get bill(): MeasurementListRow {
    return this.props.entry.value;
  }

  private open = () => openBill(this.props.kind, this.props.entry);

  private act = (action: RowAction) => {
    // Renamed so as not to hide the import. The prop is the one that dispatches; calling the
    // import would only make an action.
    const { entry, qualifiedData: qualify } = this.props;
    // Qualifying starts only from the callback of the question. The other actions need `kind` and
    // `entry`, so they get the whole props.
    if (action === 'qualify') askToQualify(() => qualify(entry.value.id));
    else takeAction(this.props, action);
  };

  private renderItems() {
    // A row without `items` unfolds to an empty block. An item without an id is keyed by its name,
    // so two such items in one bill need different names.
    return (
      <View style={styles.items}>
        {(this.bill.items ?? []).map(({ itemId, itemName, isOk }) => (
          <View key={itemId ?? itemName} style={styles.item}>
            <Text numberOfLines={2} style={styles.itemName}>
              {itemName}
            </Text>
            <Text style={{ color: readable(toMeasurementQualifiedColor(isOk)) }}>
              {toMeasurementQualifiedName(isOk)}
            </Text>
          </View>
        ))}
      </View>
    );
  }

  render() {
    const { kind, entry } = this.props;
    const { showTime, qcState, qcStateShow, stateColor } = entry.value;
    // The title is a Pressable inside the pressable card and takes the touch for itself, so
    // unfolding doesn't open the bill as well.
    const { isOpen } = this.state;
    return (
      <CardFrame
        time={showTime}
        mark={<StateMark qcState={qcState} text={qcStateShow} color={stateColor} />}
        onPress={this.open}
      >
        <Pressable
          role="button"
          aria-expanded={isOpen}
          style={styles.title}
          onPress={() => this.setState({ isOpen: !isOpen })}
        >
          <Text style={styles.name}>{kind.getTitle(this.bill)}</Text>
          <Icon name={isOpen ? 'icon_draw_arrow_up' : 'icon_drawer_arrow_down'} size={16} />
        </Pressable>
        {isOpen && this.renderItems()}
        <CardBar>
          {findMeasurementActions(kind, this.bill).map(action => (
            <CardButton key={action} action={action} onPress={this.act} />
          ))}
          <CardTitle style={styles.detail} onPress={this.open}>
            <Text>检查单详情</Text>
          </CardTitle>
        </CardBar>
      </CardFrame>
    );
  }
}

/**
 * Without a state mapping the card doesn't follow the store; it changes through its props and its
 * own `isOpen`.
 */
export const MeasurementListCell = connect(null, { qualifiedData })(MeasurementListCellView);

const styles = StyleSheet.create({
  title: {
    minHeight: 46,
    paddingVertical: 8,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  name: { flexShrink: 1, fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
  items: { paddingBottom: 8, paddingHorizontal: 12 },
  item: { minHeight: 30, flexDirection: 'row', alignItems: 'center', gap: 12 },
  itemName: { flex: 1, fontSize: 14, color: AppTheme.secondTextColor },
  detail: { flex: 1, fontSize: 14, paddingVertical: 8, lineHeight: 20, color: AppTheme.primaryColor },
});
