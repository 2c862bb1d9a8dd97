import type { RequestError } from '@/core/http';
import { LoadErrorView } from '@/ui/listParts';

interface Props {
  error: unknown;
  onPress(): void;
}

/** For these the app has texts of its own; others come in the server's language. */
const EXPLAINED = [401, 403, 500];

/** Stands for documents that could not be loaded; a tap tries again. */
export const DocErrorView = ({ error, onPress }: Props) => {
  const { message, response } = error as RequestError;
  const isExplained = EXPLAINED.includes(response?.status ?? 0);
  return (
    <LoadErrorView
      error={error as RequestError}
      text={isExplained ? message : '加载失败'}
      onPress={onPress}
    />
  );
};
