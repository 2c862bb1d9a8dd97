import { type Answer, isRuledOut, type RequestError } from '@/core/http';
import { storage } from '@/core/storage';
import { findOwnRecord, hasContent, type ServerRecord } from '@/services/findOwnRecord';
import { isRefused } from './describeFailure';
import { newRepeatKey } from './newRepeatKey';

/** How a record comes to the server, and how to see whether it is there. */
export interface Creation<Content, Stored> {
  /** A server that knows the key answers a second try with what the first one has made. */
  create(content: Content, repeatKey: string): Promise<Answer<Stored>>;
  /** The newest records of this kind, as the server lists them. */
  listNewest(): Promise<Answer<{ content?: object[] } | object[] | null> | null | undefined>;
  /** Brings a record to what the user has now. Where there is no such call, his later words come too late. */
  change?(stored: Stored, content: Content): Promise<unknown>;
}

export interface Sent<Stored> {
  record: Stored;
  /** An earlier try had arrived, and what the user has changed since is not in it. */
  hasOldContent: boolean;
}

/** As many as may have been added since the first try. */
export const NEWEST = { page: 0, size: 20 };

/** What is not known of a create whose answer got lost. */
export interface OpenTry {
  repeatKey: string;
  since: number;
  /** All that was sent without an answer. */
  contents: object[];
}

/**
 * Knows for one form whether it was already sent. A lost answer leaves that open until the server has accepted or
 * refused the record; until then no further try makes a second one, whatever the user changes meanwhile.
 */
export class Attempt {
  constructor(private open: OpenTry | null = null) {}

  /** For the form that comes back with this input after its page has gone. */
  get openTry(): OpenTry | null {
    return this.open;
  }

  async send<Content extends object, Stored>(
    content: Content,
    creation: Creation<Content, Stored>,
  ): Promise<Sent<Stored>> {
    const isFirst = !this.open;
    this.open ??= { repeatKey: newRepeatKey(), since: Date.now(), contents: [] };
    const { repeatKey, since, contents } = this.open;
    const find = async (wanted: object[]): Promise<Stored | undefined> => {
      const newest = (await this.listNewest(creation)) as ServerRecord[];
      const firstTry = { userId: storage.loadTenant(), since };
      for (const one of wanted) {
        const found = findOwnRecord(newest, one, firstTry);
        if (found) return found as Stored;
      }
      return undefined;
    };
    try {
      const known = isFirst ? undefined : await find([content, ...contents]);
      contents.push(content);
      const record = known ?? (await creation.create(content, repeatKey)).data;
      const isUnchanged = new Set(contents.map(tried => JSON.stringify(tried))).size === 1;
      const isCurrent =
        isUnchanged ||
        hasContent(record ?? {}, content) ||
        !!(await find([content])) ||
        (await this.bringUpToDate(record, content, creation));
      this.open = null;
      return { record, hasOldContent: !isCurrent };
    } catch (error) {
      // Whoever has to sign in anew has learnt nothing about what was sent before.
      const isExpired = (error as RequestError).response?.status === 401;
      if ((isRefused(error) && !isExpired) || (await isRuledOut(error))) this.open = null;
      throw error;
    }
  }

  private async listNewest({ listNewest }: Pick<Creation<never, never>, 'listNewest'>): Promise<object[]> {
    try {
      const data = (await listNewest())?.data;
      return (Array.isArray(data) ? data : data?.content) ?? [];
    } catch (error) {
      // Not everybody who may add may also look.
      if (isRefused(error)) return [];
      throw error;
    }
  }

  private async bringUpToDate<Content, Stored>(
    record: Stored,
    content: Content,
    { change }: Creation<Content, Stored>,
  ) {
    if (!change) return false;
    try {
      await change(record, content);
      return true;
    } catch (error) {
      if (isRefused(error)) return false;
      throw error;
    }
  }
}
