import type { ReactElement } from 'react';
import { LoadErrorView } from '@/ui/lists/listParts';
import { LoadingView } from '@/ui/states/LoadingView';
import type { PageState } from './createState';

interface Props {
  pageState: PageState;
  onRetry(): void;
  children: ReactElement;
}

/** One step of a form, once what it needs has been loaded. */
export const StepView = ({ pageState, onRetry, children }: Props) => {
  if (pageState.loading) return <LoadingView />;
  return pageState.error ? (
    <LoadErrorView text={pageState.message || undefined} onPress={onRetry} />
  ) : (
    children
  );
};
