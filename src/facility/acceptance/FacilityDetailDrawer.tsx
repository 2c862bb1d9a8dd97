/*
 * Puts the recorded sections of a bill into a bar that expands. No navigation is handed to
 * FacilityStepSections, so the sections offer no next step here and cannot lead the user away from
 * a half-filled form.
 */
import { StyleSheet } from 'react-native';
import type { FacilityAcceptanceInfo } from '@/api/facility';
import { AppTheme } from '@/framework/AppTheme';
import { ExpandableBar } from '@/ui/rows/ExpandableBar';
import { FacilityStepSections } from './FacilityStepSections';

/** The whole bill, folded away below a form. */
export const FacilityDetailDrawer = ({ info }: { info: FacilityAcceptanceInfo }) => (
  <ExpandableBar title="材设单详情" headerStyle={styles.header}>
    <FacilityStepSections facilityAcceptanceInfo={info} />
  </ExpandableBar>
);

const styles = StyleSheet.create({
  header: {
    marginTop: 10,
    marginHorizontal: AppTheme.pageMargin,
    borderRadius: AppTheme.cardRadius,
  },
});
