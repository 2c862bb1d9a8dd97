import type { FacilityAcceptanceInfo } from '@/api/facility';
import type { Navigation } from '@/core/Navigation';
import { Card } from '@/ui/Card';
import { ExpandableBar } from '@/ui/rows/ExpandableBar';
import { listSections } from './billSections';
import { toQcStateShowColor } from './facilityStates';
import { findNextStep } from './nextStep';
import { SectionRows } from './SectionRows';

interface Props {
  facilityAcceptanceInfo: FacilityAcceptanceInfo;
  /** Given, the newest section leads to the next step. */
  navigation?: Navigation;
}

/** What the parties have recorded of an entry, the newest on top in the colour of the bill's state. */
export const FacilityStepSections = ({ facilityAcceptanceInfo: info, navigation }: Props) => {
  const { acceptanceInfo: bill, supervisorConfirmInfo } = info;
  const sendUserId = supervisorConfirmInfo?.sendUserId;
  const step = navigation && findNextStep({ ...bill, sendUserId });
  return listSections(info).map(({ key, title, rows }, index) => (
    <Card key={key}>
      <ExpandableBar
        expand
        title={title}
        headerColor={index === 0 ? toQcStateShowColor(bill.qcState) : undefined}
        actionText={index === 0 ? step?.text : undefined}
        onHeaderAction={() => navigation && step?.open(navigation)}
      >
        <SectionRows rows={rows} />
      </ExpandableBar>
    </Card>
  ));
};
