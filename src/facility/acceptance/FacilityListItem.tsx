/*
 * Draws one bill as a card with its approach date, state, type icon and name. The card and its
 * title both open the detail page, while a bill with a next step gets an extra bar whose button
 * goes straight to that step.
 */
import { StyleSheet, View } from 'react-native';
import type { FacilityBill } from '@/api/facility';
import { CardBar, CardFrame } from '@/bills/list/CardFrame';
import { StateMark } from '@/bills/StateMark';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { linesFor } from '@/framework/linesFor';
import { StatusActionButton } from '@/ui/buttons/StatusActionButton';
import { CardTitle } from '@/ui/Card';
import { Icon } from '@/ui/icons/icons';
import { toQcStateShow, toQcStateShowColor } from './facilityStates';
import { findNextStep } from './nextStep';

/**
 * Used for the button and again for its border in the styles, so that both change together.
 */
const ACTION_COLOR = '#979797';

/** The entry of a material or piece of equipment in a list. */
export const FacilityListItem = ({ bill }: { bill: FacilityBill }) => {
  const { name, qcState, facilityType, approachDate } = bill;
  // Worked out anew on each render from the bill alone. If there is no step, the whole bar is left
  // out, not just its button.
  const step = findNextStep(bill);
  // The whole bill travels along, so the detail page can colour its header before it has loaded
  // anything. A list row is given no navigation object, hence the null here and in step.open
  // below.
  const open = () => storage.pushNext(null, 'FacilityDetailPage', { item: { value: bill } });
  return (
    <CardFrame
      time={`进场时间：${formatUnixtimestampSimple(approachDate)}`}
      mark={<StateMark text={toQcStateShow(qcState)} color={toQcStateShowColor(qcState)} />}
      onPress={open}
    >
      <View style={styles.body}>
        <Icon
          name={facilityType === '材料类型' ? 'icon_facility_material' : 'icon_facility_device'}
          size={28}
        />
        <CardTitle numberOfLines={linesFor(2)} style={styles.name} onPress={open}>
          {name}
        </CardTitle>
      </View>
      {step && (
        <CardBar>
          <StatusActionButton
            noShadow
            text={step.text}
            color={ACTION_COLOR}
            style={styles.action}
            onClick={() => step.open(null)}
          />
        </CardBar>
      )}
    </CardFrame>
  );
};

const styles = StyleSheet.create({
  body: { padding: 12, paddingTop: 8, flexDirection: 'row', alignItems: 'center', gap: 10 },
  name: { flex: 1, fontSize: 16, lineHeight: 24, color: AppTheme.textColor },
  action: { height: 36, minWidth: 75, borderColor: ACTION_COLOR },
});
