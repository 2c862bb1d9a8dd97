import { hasContent, isSameText, isSameWord } from '@/core/hasContent';
import { isSame } from '@/core/isSame';
import { areIds, layOver } from '@/core/layOver';
import { listOwn, type OwnFields } from '@/core/ownFields';

const CHANGED_BY_BOTH = '您修改的内容刚被他人改过，请核对；再次提交将以您填写的为准';

const fieldsOf = <Content extends object>(content: Content) => Object.keys(content) as (keyof Content)[];

/** `isSameLeaf`: of two texts. What the user has changed is his own to the letter. */
const differs =
  <Content extends object>(one: Partial<Content>, other: Partial<Content>, isSameLeaf = isSameText) =>
  (field: keyof Content): boolean =>
    !isSame(one[field], other[field], String(field), isSameLeaf);

/** The record with these fields as the other one has them. */
const withFields = <Content extends object>(
  record: Content,
  fields: (keyof Content)[],
  other: Content,
): Content => ({ ...record, ...Object.fromEntries(fields.map(field => [field, other[field]])) });

/** In a list of ids or photos both can add and remove something; any other field has one content. */
const layField = (mine: unknown, begin: unknown, newest: unknown): unknown => {
  const lists = [mine, begin, newest];
  if (!areIds(lists)) return mine;
  const [own, before, others] = lists;
  return layOver(own, before, others).sort();
};

/**
 * For a form whose call takes the whole record: others may have changed it since the form was opened. What the user
 * has changed himself is laid over the record as it is now, so that an older page undoes nobody's newer work.
 */
export class OwnChanges<Content extends object> {
  /**
   * `tried`: what the user had changed at the last try, of which nobody may know whether it arrived. Of a form that has
   * come back this is all that it holds.
   */
  constructor(
    private begin: Content,
    private tried: Partial<Content> = {},
    /** What the user fills in. The rest is no matter between people. */
    private fields?: OwnFields,
  ) {}

  private isFilledIn = (field: keyof Content): boolean =>
    !this.fields || listOwn(this.fields).some(([name]) => name === field);

  /** Whether the server has something else than it was told. */
  private isOther =
    (stored: Content, told: Content) =>
    (field: keyof Content): boolean =>
      this.fields && this.isFilledIn(field)
        ? !hasContent({ [field]: stored[field] }, { [field]: told[field] }, this.fields)
        : differs<Content>(told, stored, isSameWord)(field);

  private lay(content: Content, fields: (keyof Content)[], newest: Content): Content {
    const entries = fields.map(field => [field, layField(content[field], this.begin[field], newest[field])]);
    return { ...newest, ...Object.fromEntries(entries) };
  }

  /** What had arrived of the last try is where the user has gone on from. */
  private noteArrived(newest: Content) {
    const tried = this.tried as Content;
    const isMissing = this.isOther(newest, this.lay(tried, fieldsOf(tried), newest));
    const arrived = fieldsOf(tried).filter(field => !isMissing(field));
    this.begin = withFields(this.begin, arrived, tried);
  }

  /**
   * What is to be sent. Where both have changed the same field, it fails once with a text for the user: whoever sends
   * his form again means it.
   */
  async over(mine: Content, readNewest: () => Promise<Content>): Promise<Content> {
    const newest = await readNewest();
    this.noteArrived(newest);
    const own = fieldsOf(mine).filter(differs(mine, this.begin));
    const changedByBoth = own
      .filter(this.isFilledIn)
      .filter(this.isOther(newest, this.begin))
      .filter(this.isOther(newest, mine))
      .filter(field => !areIds([mine[field], this.begin[field], newest[field]]));
    this.begin = withFields(this.begin, changedByBoth, newest);
    if (changedByBoth.length > 0) throw new Error(CHANGED_BY_BOTH);
    this.tried = Object.fromEntries(own.map(field => [field, mine[field]])) as Partial<Content>;
    return this.lay(mine, own, newest);
  }
}
