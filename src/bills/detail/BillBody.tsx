import { BillProgressInfo } from './BillProgressInfo';
import type { BodyProps, FollowedKind } from './DetailKind';

/** A bill with its whole history, as its kind shows it. */
export const BillBody = ({ kind, ...props }: BodyProps & { kind: FollowedKind }) =>
  kind.Body ? <kind.Body {...props} /> : <BillProgressInfo kind={kind} {...props} />;
