/*
 * Keeps lists of markups and their comments as JSON in one table, so that they can be read
 * offline. A file can have three lists, for all markups, those of a creator and those for a
 * receiver, and a markup may stand in several. Changes to a markup therefore go through
 * changeLists, which rewrites each stored list in a single transaction. Comments lie under a key
 * of their own, apart from the counter in the lists.
 */
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import type { TableDatabase } from '@/framework/LocalDatabase';
import { platform } from '@/platform/platform';
import { DbSchema } from './DbSchema';
import { TableDao } from './TableDao';

interface Markup {
  markupId: Id;
  closed?: boolean;
  commentCount?: number;
}

/** Whose markups a list holds: those that a user made, those that mention him, or all. */
export interface MarkupOwner {
  creatorId?: Id | null;
  receiverId?: Id | null;
}

interface StoredComments<Comment> {
  content: Comment[];
  last: boolean;
  totalElements: number;
}

const isMarkup = (markup: Markup, markupId: Id) => isSameId(markup.markupId, markupId);

/**
 * Saving, reading and changing all take their keys from here; another order of the ids would leave
 * stored lists unfound.
 */
const listKeys = (containerId: Id, fileId: Id, { creatorId, receiverId }: MarkupOwner) => ({
  all: `key_all${fileId}${containerId}`,
  my: `key_my${fileId}${containerId}${creatorId}`,
  '@me': `key_tome${fileId}${containerId}${receiverId}`,
});

const listKey = (containerId: Id, fileId: Id, owner: MarkupOwner) => {
  // A creatorId wins when both are given. Null, like a missing id, falls through to the next kind
  // and at last to the list of all.
  const type = owner.creatorId ? 'my' : owner.receiverId ? '@me' : 'all';
  return listKeys(containerId, fileId, owner)[type];
};

const commentKey = (containerId: Id, fileId: Id, markupId: Id) =>
  `key_comment${containerId}${fileId}${markupId}`;

/** Markups of files with their comments, for reading without a network. The web build keeps none. */
export class MarkupOfflineStore extends TableDao {
  /**
   * Takes the handle of a running transaction when the store is to work inside it.
   */
  constructor(db?: TableDatabase) {
    super(DbSchema.getMarkupName(), db);
  }

  async saveMarkupList(containerId: Id, fileId: Id, owner: MarkupOwner, list: Markup[]): Promise<void> {
    if (platform.os === 'web') return;
    await this.updateJson(listKey(containerId, fileId, owner), list);
  }

  getMarkupList<Item extends Markup>(
    containerId: Id,
    fileId: Id,
    owner: MarkupOwner = {},
  ): Promise<Item[] | null> {
    return this.queryDataValueJson(listKey(containerId, fileId, owner));
  }

  /** One transaction for the three lists: two changes at once would else undo one another. */
  private async changeLists(
    containerId: Id,
    fileId: Id,
    change: (list: Markup[]) => Markup[],
  ): Promise<void> {
    if (platform.os === 'web') return;
    const userId = storage.loadTenant();
    // Both ids are the same one here, so the lists saved for other creators or receivers stay as
    // they are.
    const keys = Object.values(listKeys(containerId, fileId, { creatorId: userId, receiverId: userId }));
    await this.db.transaction(async db => {
      const table = new TableDao(this.tableName, db);
      for (const key of keys) {
        const list = await table.queryDataValueJson<Markup[]>(key);
        // Lists that are missing or empty are passed over, so a change never creates a row.
        if (list?.length) await table.updateJson(key, change(list));
      }
    });
  }

  /**
   * Replaces the matching markup by what change returns; the others keep their place and content.
   */
  private changeMarkup(containerId: Id, fileId: Id, markupId: Id, change: (markup: Markup) => Markup) {
    return this.changeLists(containerId, fileId, list =>
      list.map(markup => (isMarkup(markup, markupId) ? change(markup) : markup)),
    );
  }

  /**
   * A missing count starts from 0, so the first added comment makes it 1.
   */
  private countComments(containerId: Id, fileId: Id, markupId: Id, added: number): Promise<void> {
    return this.changeMarkup(containerId, fileId, markupId, markup => ({
      ...markup,
      commentCount: (markup.commentCount ?? 0) + added,
    }));
  }

  deleteMarkup(containerId: Id, fileId: Id, markupId: Id): Promise<void> {
    return this.changeLists(containerId, fileId, list => list.filter(markup => !isMarkup(markup, markupId)));
  }

  closeMarkup(containerId: Id, fileId: Id, markupId: Id): Promise<void> {
    // A closed markup stays in the lists and only gets the flag.
    return this.changeMarkup(containerId, fileId, markupId, markup => ({ ...markup, closed: true }));
  }

  /**
   * Raises the counter in the lists only; the stored comments change through saveCommentList.
   */
  addComment(containerId: Id, fileId: Id, markupId: Id): Promise<void> {
    return this.countComments(containerId, fileId, markupId, 1);
  }

  deleteComment(containerId: Id, fileId: Id, markupId: Id): Promise<void> {
    return this.countComments(containerId, fileId, markupId, -1);
  }

  async saveCommentList(containerId: Id, fileId: Id, markupId: Id, comments: object[]): Promise<void> {
    if (platform.os === 'web') return;
    await this.updateJson(commentKey(containerId, fileId, markupId), comments);
  }

  /**
   * Cuts one page out of the whole stored list. Null means that none was stored, unlike an empty
   * list, which gives no content and last true.
   */
  async getCommentList<Comment>(
    containerId: Id,
    fileId: Id,
    markupId: Id,
    page: number,
    size: number,
  ): Promise<StoredComments<Comment> | null> {
    const key = commentKey(containerId, fileId, markupId);
    const comments = await this.queryDataValueJson<Comment[]>(key);
    if (!comments) return null;
    // Pages count from 0. With 45 comments and size 20, page 1 ends at 40 and is not the last;
    // page 2 ends at 60, holds the remaining 5 and is.
    const end = (page + 1) * size;
    return {
      content: comments.slice(page * size, end),
      last: end >= comments.length,
      totalElements: comments.length,
    };
  }
}
