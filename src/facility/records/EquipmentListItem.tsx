/*
 * Draws one equipment record as a card with its date, mark, codes and name, and a bar of actions
 * for drafts. Tapping the card or its title opens the detail page with the record itself as
 * parameter. Submitting and deleting are dispatched to the store, and the rights of the user
 * decide which of the two buttons appear.
 */
import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { connect } from 'react-redux';
import type { EquipmentRecord } from '@/api/equipment';
import { CardButton } from '@/bills/list/CardButton';
import { CardBar, CardFrame } from '@/bills/list/CardFrame';
import { StateMark } from '@/bills/StateMark';
import { storage } from '@/core/storage';
import { askToDelete } from '@/forms/askToDelete';
import { AppTheme } from '@/framework/AppTheme';
import { toQcStateShow } from '@/framework/billStates';
import { QC_STATE_ACCEPTED, QC_STATE_STAGED, QC_STATE_UNRECTIFIED } from '@/framework/constants';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { isEquipmentCreate, isEquipmentDelete } from '@/services/rights';
import { CardTitle } from '@/ui/Card';
import { MarkedText } from '@/ui/search/MarkedText';
import { deleteData, submitData } from './equipmentListActions';
import { isOwnDraft } from './equipmentRecord';

interface Props {
  record: EquipmentRecord;
  /** Marked in the record's name. */
  keywords?: string;
  /**
   * Both actions come from connect and are already bound to the store's dispatch.
   */
  submitData(record: EquipmentRecord): void;
  deleteData(record: EquipmentRecord): void;
}

/**
 * Only an explicit false counts as not qualified: a record whose field is undefined shows 合格. The
 * switch in the photo step reads the field the same way.
 */
export const QualifiedMark = ({ qualified }: EquipmentRecord) =>
  qualified === false ? (
    <StateMark qcState={QC_STATE_UNRECTIFIED} text="不合格" />
  ) : (
    <StateMark qcState={QC_STATE_ACCEPTED} text="合格" />
  );

/**
 * Until a record is committed its mark shows the staged state, whatever was entered about its
 * quality.
 */
const Mark = (record: EquipmentRecord) =>
  record.committed ? (
    <QualifiedMark {...record} />
  ) : (
    <StateMark qcState={QC_STATE_STAGED} text={toQcStateShow(QC_STATE_STAGED)} />
  );

/** The arrival of a batch of material or equipment, in a list. */
class EquipmentListItemView extends Component<Props> {
  private open = () => {
    const { record } = this.props;
    // The whole record travels along under its id as key, so the page has data at hand.
    storage.pushNext(null, 'EquipmentDetailPage', { item: { key: String(record.id), value: record } });
  };

  private renderBar() {
    // These names hide the imported actions on purpose of dispatch: calling an import directly
    // would not send anything to the store.
    const { record, submitData, deleteData } = this.props;
    const [maySubmit, mayDelete] = [isEquipmentCreate(), isEquipmentDelete()];
    // Without an own draft or without either right there is no bar at all, rather than an empty
    // one.
    if (!isOwnDraft(record) || !(maySubmit || mayDelete)) return null;
    return (
      <CardBar>
        {maySubmit && <CardButton action="submit" onPress={() => submitData(record)} />}
        {mayDelete && <CardButton action="delete" onPress={() => askToDelete(() => deleteData(record))} />}
      </CardBar>
    );
  }

  render() {
    const { record, keywords } = this.props;
    return (
      <CardFrame
        time={`进场日期：${formatUnixtimestampSimple(record.approachDate)}`}
        mark={<Mark {...record} />}
        onPress={this.open}
      >
        <View style={styles.body}>
          <Text style={styles.line}>批号：{record.batchCode}</Text>
          <Text style={styles.line}>编码：{record.facilityCode}</Text>
          <CardTitle style={styles.line} onPress={this.open}>
            <Text>名称：</Text>
            <MarkedText text={record.facilityName ?? ''} keyword={keywords} />
          </CardTitle>
        </View>
        {this.renderBar()}
      </CardFrame>
    );
  }
}

export const EquipmentListItem = connect(null, { submitData, deleteData })(EquipmentListItemView);

const styles = StyleSheet.create({
  body: { padding: 12, paddingTop: 8, gap: 4 },
  line: { fontSize: 15, lineHeight: 22, color: AppTheme.textColor },
});
