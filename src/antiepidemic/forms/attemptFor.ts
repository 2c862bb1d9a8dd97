import { Attempt } from '@/forms/Attempt';
import type { KeptForm } from '@/forms/KeptForm';

/**
 * A form whose answer got lost, or that came back after the end of the app, may be filled in anew for whoever comes
 * next: that is another record, and not a correction of the first.
 */
export const attemptFor = <State extends object>(
  kept: KeptForm<State>,
  field: string,
  who?: string,
): Attempt => {
  const tried = kept.attempt.openTry?.contents.at(-1) as Record<string, unknown> | undefined;
  if (tried && tried[field] !== who) kept.attempt = new Attempt();
  return kept.attempt;
};
