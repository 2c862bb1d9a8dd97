import { ConsoleUtil } from '@/core/ConsoleUtil';
import type { RequestError } from '@/core/http';

/** A page as the server sends it. Where it doesn't say which is the last one, an empty one ends the list. */
export interface PageContent<Row> {
  content?: Row[];
  last?: boolean;
  totalPages?: number;
}

const isLast = <Row>({ content, last, totalPages }: PageContent<Row>, page: number): boolean =>
  last ?? (totalPages ? page + 1 >= totalPages : !content?.length);

const isPage = (answer: unknown): boolean =>
  typeof answer === 'object' && Array.isArray((answer as PageContent<unknown>).content ?? []);

/** The first page of another list, the same list anew, or its next page. */
type Load = 'start' | 'refresh' | 'next';

export interface PagingState<Row> {
  rows: Row[];
  /** The page to ask for next. */
  page: number;
  hasMore: boolean;
  loading: Load | null;
  /** The load that failed last; the rows that were there still are. */
  failed: Load | null;
  error: RequestError | null;
}

interface PagingOptions<Row> {
  /** Answers nothing when a newer request has taken over. `pages` is more than 1 only with `maxPages`. */
  fetchData(page: number, pages: number): Promise<PageContent<Row> | null | undefined>;
  /** Rows without a key are all listed. */
  keyOf(row: Row): string | number | undefined;
  /** A refreshed list asks for all its pages in one, up to this many, so that the user keeps his place. */
  maxPages?: number;
  onChange?(state: PagingState<Row>): void;
}

/** As long as a list stays when it is loaded anew. */
export const MAX_PAGES = 10;

/** A server that repeats its pages for ever must not be asked for ever. */
const MAX_BARREN_PAGES = 5;

const emptyState = <Row>(): PagingState<Row> => ({
  rows: [],
  page: 0,
  hasMore: true,
  loading: null,
  failed: null,
  error: null,
});

/**
 * Loads a long list page by page. One page is in flight at a time; a new start overtakes it, and its late
 * answer is dropped. Records that moved to a later page since their own was read are listed once.
 */
export class Paging<Row> {
  state = emptyState<Row>();
  private load = 0;
  private keys = new Set<string>();

  /** With rows that are known from earlier, the first `refresh` leaves them there until the answer comes. */
  constructor(
    private options: PagingOptions<Row>,
    rows: Row[] = [],
  ) {
    this.state.rows = rows;
  }

  /** Another list: a new filter or keyword. */
  start(): Promise<void> {
    this.set(emptyState<Row>());
    return this.begin('start');
  }

  /** The same list anew; what shows stays until the answer is there. */
  refresh(): Promise<void> {
    return this.state.rows.length > 0 ? this.begin('refresh') : this.start();
  }

  /** For the end of the list. After a failure only `retry` asks again, or a phone without a signal never rests. */
  async loadNext(): Promise<void> {
    const { loading, failed, hasMore } = this.state;
    if (!loading && !failed && hasMore) await this.begin('next');
  }

  async retry(): Promise<void> {
    const { loading, failed } = this.state;
    if (!loading && failed) await this.begin(failed);
  }

  /** Changes rows in place, such as one that was marked as read. */
  updateRows(change: (rows: Row[]) => Row[]): void {
    this.set({ rows: change(this.state.rows) });
  }

  /** Answers that are still under way are dropped. */
  stop(): void {
    this.load += 1;
    this.state = { ...this.state, loading: null };
  }

  private set(change: Partial<PagingState<Row>>): void {
    this.state = { ...this.state, ...change };
    this.options.onChange?.(this.state);
  }

  private begin(loading: Load): Promise<void> {
    this.set({ loading, failed: null, error: null });
    const { page } = this.state;
    const pages = loading === 'refresh' ? Math.min(page, this.options.maxPages ?? 1) : 1;
    return this.fetch(loading === 'next' ? page : 0, Math.max(pages, 1));
  }

  private async fetch(page: number, pages = 1, barrenPages = 0): Promise<void> {
    this.load += 1;
    const load = this.load;
    try {
      const answer = await this.options.fetchData(page, pages);
      if (load !== this.load) return;
      if (!answer) return this.set({ loading: null });
      if (!isPage(answer)) throw new Error('No page of a list');
      const fresh = this.takeFresh(page, answer.content ?? []);
      const hasMore = !isLast(answer, page);
      const rows = page === 0 ? fresh : [...this.state.rows, ...fresh];
      // A page without a new row moves nothing on the screen, so no scrolling would ask for the next one.
      const goesOn = hasMore && fresh.length === 0 && barrenPages < MAX_BARREN_PAGES;
      this.set({ rows, page: page + pages, hasMore, loading: goesOn ? this.state.loading : null });
      if (goesOn) await this.fetch(page + pages, 1, barrenPages + 1);
    } catch (error) {
      if (load !== this.load) return;
      ConsoleUtil.reportFault(error);
      this.set({ loading: null, failed: this.state.loading, error: error as RequestError });
    }
  }

  private takeFresh(page: number, content: Row[]): Row[] {
    if (page === 0) this.keys.clear();
    return content.filter(row => {
      const key = this.options.keyOf(row);
      return key == null || (!this.keys.has(String(key)) && this.keys.add(String(key)));
    });
  }
}

export interface Section<Row> {
  key: string;
  data: Row[];
}

/** One section for each key, in the order in which the keys first occur. */
export const groupRows = <Row>(rows: Row[], sectionOf: (row: Row) => string): Section<Row>[] => {
  const sections = new Map<string, Section<Row>>();
  for (const row of rows) {
    const key = sectionOf(row);
    const section = sections.get(key);
    if (section) section.data.push(row);
    else sections.set(key, { key, data: [row] });
  }
  return [...sections.values()];
};
