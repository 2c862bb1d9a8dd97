import { hasContent } from '@/core/hasContent';
import { type Answer, besideOthers, isRefusal } from '@/core/http';
import { keepOnDisk } from '@/core/keptInputs';
import type { OwnFields } from '@/core/ownFields';
import { knowsRepeatKeys, serverNow } from '@/core/serverFacts';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { findOwnRecord, isUntouched, type ServerRecord } from '@/services/findOwnRecord';
import { newRepeatKey } from './newRepeatKey';

/** How a record comes to the server, and how to see whether it is there. */
export interface Creation<Content extends object, Stored> {
  /**
   * A server that knows the key answers a second try with what the first one has made. `isRepeated`: these very words
   * were sent before, and nobody has answered.
   */
  create(content: Content, repeatKey: string, isRepeated: boolean): Promise<Answer<Stored>>;
  /** The newest records of this kind, as the server lists them; for servers that don't know the key. */
  listNewest(): Promise<Answer<{ content?: object[] } | object[] | null> | null | undefined>;
  /** By which a record is known again. */
  own: OwnFields<Content>;
  /** Its records don't tell who has made them. */
  isAnonymous?: boolean;
  /** Brings a record to what the user has now. Where there is no such call, his later words come too late. */
  change?(stored: Stored, content: Content): Promise<unknown>;
  /** What tells whom or what the record is about: with another name or plate the form is filled in for the next one. */
  subject?: (keyof Content)[];
}

export interface Sent<Stored> {
  record: Stored;
  /** An earlier try had arrived, and what the user has changed since is not in it. */
  hasOldContent: boolean;
}

/** As many as may have been added since the first try. */
export const NEWEST = { page: 0, size: 20 };

const SENT_BEFORE = '服务器已收到上次填写的内容；再次提交将新增一条';

const isSameContent = (one: object, other: object) => JSON.stringify(one) === JSON.stringify(other);

/** Whether it was saved or submitted says nothing of the words. */
const isSameWords = (one: object, other: object) =>
  isSameContent({ ...one, committed: null }, { ...other, committed: null });

/** Some records have no id: then all that they say has to tell them apart. */
const nameOf = (record: ServerRecord): Id => record.id ?? JSON.stringify(record);

/** Two records without an id can say the same, so each known one takes away only one. */
const leaveOut = (known: Id[], records: ServerRecord[]): ServerRecord[] => {
  const left = known.map(String);
  return records.filter(record => {
    const place = left.indexOf(String(nameOf(record)));
    if (place >= 0) left.splice(place, 1);
    return place < 0;
  });
};

/** Whether what an earlier try has made may be about somebody else. What the server doesn't tell of it, the tries do. */
const isAnother = <Content extends object, Stored>(
  stored: object,
  tried: object[],
  content: Content,
  { subject = [], own }: Creation<Content, Stored>,
) =>
  subject.some(
    name => !tried.every(one => hasContent({ ...one, ...stored }, { [name]: content[name] }, own)),
  );

/** What is not known of a create whose answer got lost. */
export interface OpenTry {
  repeatKey: string;
  /** By the server's clock. */
  since: number;
  /** All that was sent without an answer. */
  contents: object[];
  /** What was there before, where that could be asked. */
  before?: Id[];
}

/**
 * Knows for one form whether it was already sent. A lost answer leaves that open until the server has accepted or
 * refused the record; until then no further try makes a second one, whatever the user changes meanwhile.
 */
export class Attempt {
  /**
   * With which the form has come back. Its user may have seen since that his work had arrived, and have filled it in
   * for the next record: that must not be laid over the first one.
   */
  private broughtBack: OpenTry | null;

  constructor(private open: OpenTry | null = null) {
    this.broughtBack = open;
  }

  /** For the form that comes back with this input after its page has gone. */
  get openTry(): OpenTry | null {
    return this.open;
  }

  async send<Content extends object, Stored>(
    content: Content,
    creation: Creation<Content, Stored>,
  ): Promise<Sent<Stored>> {
    this.open ??= { repeatKey: newRepeatKey(), since: serverNow(), contents: [] };
    try {
      const found = await this.find(content, creation);
      const { contents } = this.open;
      const isNewContent = !contents.some(one => isSameContent(one, content));
      const hasNewWords = !contents.some(one => isSameWords(one, content));
      contents.push(content);
      keepOnDisk();
      const { data: record, isOutdated } =
        found ?? (await creation.create(content, this.open.repeatKey, !isNewContent));
      const isBroughtBack = hasNewWords && this.open === this.broughtBack;
      if (isOutdated && (isBroughtBack || isAnother(record as object, contents, content, creation))) {
        this.open = null;
        throw new Error(SENT_BEFORE);
      }
      const mayChange = !found || isUntouched(record as ServerRecord);
      const isCurrent = !isOutdated || (mayChange && (await this.bringUpToDate(record, content, creation)));
      this.open = null;
      return { record, hasOldContent: !isCurrent };
    } catch (error) {
      if (isRefusal(error)) this.open = null;
      throw error;
    }
  }

  /** Where the server doesn't know the key: what an earlier try of this form has made, if anything. */
  private async find<Content extends object, Stored>(
    content: Content,
    { listNewest, own, isAnonymous }: Creation<Content, Stored>,
  ): Promise<Answer<Stored> | undefined> {
    const open = this.open as OpenTry;
    const { since, contents, before } = open;
    const isFirst = contents.length === 0;
    if (knowsRepeatKeys()) return undefined;
    const newest = await this.list(listNewest);
    if (isFirst) {
      open.before = newest.map(nameOf);
      return undefined;
    }
    const added = before ? leaveOut(before, newest) : newest;
    const userId = isAnonymous ? undefined : storage.loadTenant();
    const findOne = (one: object) =>
      findOwnRecord(added, one, own, { userId, since: before ? undefined : since });
    // Two tries may both have arrived by now: then these words have their own record.
    const current = contents.filter(one => isSameContent(one, content));
    const found = [...current, ...contents].map(findOne).find(record => !!record);
    if (!found) return undefined;
    // A list need not tell what has been changed between two tries: then it may be the older one.
    const isOutdated = contents.some(one => !isSameContent(one, content) && hasContent(found, one, own));
    return { data: found as Stored, isOutdated };
  }

  private async list(listNewest: Creation<object, never>['listNewest']): Promise<ServerRecord[]> {
    try {
      const data = (await besideOthers(listNewest))?.data;
      return ((Array.isArray(data) ? data : data?.content) ?? []) as ServerRecord[];
    } catch (error) {
      // Not everybody who may add may also look.
      if (isRefusal(error)) return [];
      throw error;
    }
  }

  private async bringUpToDate<Content extends object, Stored>(
    record: Stored,
    content: Content,
    { change }: Creation<Content, Stored>,
  ) {
    if (!change) return false;
    try {
      await change(record, content);
      return true;
    } catch (error) {
      if (isRefusal(error)) return false;
      throw error;
    }
  }
}
