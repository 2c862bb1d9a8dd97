import { StyleSheet, Text } from 'react-native';
import type { FacilityAcceptanceInfo } from '@/api/facility';
import { AppTheme } from '@/framework/AppTheme';
import { ExpandableItemView } from '@/ui/ExpandableItemView';
import { KLVListRow } from '@/ui/KLVListRow';
import { FacilityStepSections } from './FacilityStepSections';

/** The whole bill, folded away below a form. */
export const FacilityDetailDrawer = ({ info }: { info: FacilityAcceptanceInfo }) => (
  <KLVListRow>
    <ExpandableItemView title={<Text style={styles.title}>材设单详情</Text>} style={styles.drawer}>
      <FacilityStepSections facilityAcceptanceInfo={info} />
    </ExpandableItemView>
  </KLVListRow>
);

const styles = StyleSheet.create({
  drawer: { paddingVertical: 3 },
  title: { paddingLeft: AppTheme.pageMargin, fontSize: 16, color: AppTheme.textColor },
});
