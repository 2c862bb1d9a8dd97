/*
 * Shows one form as a card: its place, its progress and the buttons that the user's rights permit.
 * describeProgress turns the state into a status text and an action, and the action names the page
 * that its button opens. The card does not navigate itself: a press hands a route name to onOpen,
 * and the parent goes there.
 */
import { StyleSheet, Text, View } from 'react-native';
import { SmallButton } from '@/bills/list/SmallButton';
import { UnsentMark } from '@/bills/UnsentMark';
import type { InspectionForm } from '@/core/inspectionFormTypes';
import { AppTheme } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { isInspectionFormCheckCreate, isInspectionFormRecord } from '@/services/rights';
import { StatusActionButton } from '@/ui/buttons/StatusActionButton';
import { Card, CardTitle } from '@/ui/Card';

/**
 * Without `as const` the name would widen to string as a property of the action object.
 */
const DETAIL = 'InspectionFormDetailPage' as const;
const RECORD = 'InspectionFormRecordPage' as const;

/** How far a form has come, and what can be done with it. */
const describeProgress = (form: InspectionForm) => {
  switch (form.state) {
    // The name of the due procedure may be missing; the status then ends after its colon.
    case 'doing':
      return {
        status: `待查工序：${form.nextCheckingProcedureName ?? ''}`,
        action: { text: '继续检查', color: '#FF9615', page: RECORD },
      };
    case 'done':
      return {
        status: `完成日期：${formatUnixtimestampSimple(form.completionDate)}`,
        action: { text: '已关闭', color: '#999999', page: DETAIL },
      };
    // Takes each state not named above, so a form counts as not started unless it is 'doing' or
    // 'done'.
    default:
      return { status: '未开始', action: { text: '开始检查', color: AppTheme.primaryColor, page: RECORD } };
  }
};

interface Props {
  form: InspectionForm;
  onOpen(page: RouteName): void;
}

export const InspectionFormListItem = ({ form, onOpen }: Props) => {
  const { status, action } = describeProgress(form);
  // The target page tells the closed forms apart, as 'done' is the one state that leads to the
  // detail page. That button only shows the form and so needs no right to record. A refused form
  // in 'doing' gets no button, but a press on the card still opens its details.
  const isClosed = action.page === DETAIL;
  // What was refused has to be decided first, or the check would be there twice.
  const isOffered = isClosed || (isInspectionFormRecord() && !form.isRefused);
  const name = `${form.building}_${form.position}`;
  return (
    <Card style={styles.card} onPress={() => onOpen(DETAIL)}>
      <View style={styles.row}>
        <CardTitle style={styles.name} onPress={() => onOpen(DETAIL)}>
          {name}
        </CardTitle>
        <UnsentMark {...form} />
        {isInspectionFormCheckCreate() && (
          <SmallButton
            icon="icon_inspection_form_edit"
            label={`编辑${name}`}
            onPress={() => onOpen('InspectionFormNewPage')}
          />
        )}
      </View>
      <View style={styles.row}>
        <Text style={styles.status}>{status}</Text>
        {isOffered && (
          <StatusActionButton
            text={action.text}
            color={action.color}
            noShadow
            style={[styles.button, isClosed ? styles.closed : { borderColor: action.color }]}
            onClick={() => onOpen(action.page)}
          />
        )}
      </View>
    </Card>
  );
};

/**
 * `closed` follows `button` in the style list, so its minWidth of 66 replaces the 88.
 */
const styles = StyleSheet.create({
  card: {
    paddingLeft: 14,
    paddingBottom: 12,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: {
    flex: 1,
    paddingVertical: 10,
    lineHeight: 24,
    fontSize: 16,
    fontWeight: '600',
    color: AppTheme.textColor,
  },
  status: { flex: 1, fontSize: 14, color: AppTheme.secondTextColor },
  button: { minWidth: 88, height: 30, marginRight: 12, paddingHorizontal: 4 },
  closed: { minWidth: 66 },
});
