import { REFUSED, UNSENT } from '@/framework/states';
import { StateMark } from './StateMark';

interface Props {
  isUnsent?: boolean;
  isRefused?: boolean;
}

/** Beside the state of a record: something of it is on this device only. */
export const UnsentMark = ({ isUnsent, isRefused }: Props) => {
  if (!isUnsent && !isRefused) return null;
  return <StateMark {...(isRefused ? REFUSED : UNSENT)} />;
};
