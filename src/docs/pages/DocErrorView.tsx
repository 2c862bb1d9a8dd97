import type { RequestError } from '@/core/http';
import { LoadErrorView, reasonOf } from '@/ui/lists/listParts';

/** For these the app has texts of its own; others come in the server's language. */
const EXPLAINED = [401, 403, 500];

const textOf = (error: RequestError) =>
  EXPLAINED.includes(error.response?.status ?? 0) ? error.message : reasonOf(error);

export const describeDocFailure = async (error: unknown) => ({
  OffNetWork: (error as RequestError).OffNetWork,
  text: textOf(error as RequestError),
});

/** Stands for documents that could not be loaded; a tap tries again. */
export const DocErrorView = ({ error, onPress }: { error: unknown; onPress(): void }) => (
  <LoadErrorView error={error as RequestError} text={textOf(error as RequestError)} onPress={onPress} />
);
