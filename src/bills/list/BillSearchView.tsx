/*
 * Joins the general search page to the bill list: the page supplies keywords and a count, and the
 * count becomes the list's visit, while the kind sets the hint and the history.
 */
import { BaseSearchPage, type SearchPageProps } from '@/ui/search/BaseSearchPage';
import { BillList } from './BillList';
import type { Checkpoint, ListKind } from './ListKind';

interface Props extends SearchPageProps {
  kind: ListKind;
  checkpoint?: Checkpoint;
}

/** Finds bills by keywords. */
export const BillSearchView = ({ kind, checkpoint, ...page }: Props) => (
  <BaseSearchPage
    {...page}
    placeholder={kind.searchHint}
    historyType={kind.historyType}
    renderResults={({ keywords, count }) => (
      <BillList kind={kind} checkpoint={checkpoint} keywords={keywords} visit={count} />
    )}
  />
);
