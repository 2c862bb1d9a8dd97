/*
 * Shows a switch and, while it is on, a picker for the person who takes the samples along. Both
 * values belong to the parent and change only through onSwitch and onSender. Turning the switch on
 * mounts Loaded, which fetches the people and lets onLoaded settle the sender.
 */
import { getCoperationCorpsList } from '@/api/projectBasics';
import type { Id } from '@/core/billTypes';
import { storage } from '@/core/storage';
import type { CoperationRole } from '@/core/types';
import { ActionSheetSelectRow } from '@/ui/rows/ActionSheetSelectRow';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { Loaded } from '@/ui/states/Loaded';

/** Who takes the samples to the laboratory. */
export interface Sender {
  userId: Id;
  name: string;
}

interface Props {
  needTest: boolean;
  sender?: Sender;
  onSwitch(needTest: boolean): void;
  onSender(sender?: Sender): void;
}

/**
 * With no answer or no matching unit the result is an empty list, so the callers below can search
 * it without a check.
 */
const loadSupervisors = async (): Promise<CoperationRole[]> => {
  const answer = await getCoperationCorpsList(storage.loadProject(), ['JLDW'], true);
  const unit = answer?.data.find(({ coperationAuthEnum }) => coperationAuthEnum === 'JLDW');
  return unit?.coperationRoles ?? [];
};

/** Whether the laboratory shall test samples, and which supervisor brings them. */
export const SendForTestRows = ({ needTest, sender, onSwitch, onSender }: Props) => {
  // Compares ids, because a sender from a kept draft is not the same object as the one just
  // loaded. With no sender nobody matches, and findIndex gives -1.
  const isSender = ({ userId }: Sender) => userId === sender?.userId;
  return (
    <KLVListRow>
      <KLVListRow.SwitchItem
        title="是否送检"
        switchValue={needTest}
        onValueChange={onSwitch}
        bottomSeparator={needTest ? 'indent' : 'none'}
      />
      {needTest && (
        <Loaded
          isPart
          fetchData={loadSupervisors}
          onLoaded={people => {
            // The first person is preselected: a list of A and B reports A, an empty one reports
            // undefined. A sender who is still in the list is left as chosen.
            if (!sender) onSender(people[0]);
            // Who was chosen has left the project since.
            else if (!people.some(isSender)) onSender(undefined);
          }}
          render={people => (
            <ActionSheetSelectRow
              initial
              title="送检人"
              dataList={people}
              selectIndex={people.findIndex(isSender)}
              selectCallback={onSender}
              bottomSeparator="none"
            />
          )}
        />
      )}
    </KLVListRow>
  );
};
