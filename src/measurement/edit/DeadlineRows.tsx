import { checkDeadline, type RectificationData } from '@/bills/create/checks';
import { RectificationRows } from '@/bills/create/RectificationRows';
import { refuse } from '@/forms/refuse';
import { fromToday } from '@/services/measurementDeadline';

interface Props {
  data: RectificationData;
  onChange(data: RectificationData): void;
}

/** Whether what has failed is rectified, and until when. A day of the past can't be chosen, and one that has passed since becomes today. */
export const DeadlineRows = ({ data, onChange }: Props) => {
  const change = (changes: RectificationData) => {
    const fault = checkDeadline(changes.date);
    if (fault) refuse(fault);
    else onChange({ ...data, ...changes });
  };
  return (
    <RectificationRows
      data={{ ...data, date: fromToday(data.date) }}
      isAlwaysNeeded={false}
      DegreeRow={undefined}
      onChange={change}
    />
  );
};
