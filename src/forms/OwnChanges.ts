const CHANGED_BY_BOTH = '您修改的内容刚被他人改过，请核对；再次提交将以您填写的为准';

/** A form turns numbers into texts, and nothing into an empty one. */
const toText = (value: unknown): string =>
  typeof value === 'object' && value !== null ? JSON.stringify(value) : String(value ?? '');

const fieldsOf = <Content extends object>(content: Content) => Object.keys(content) as (keyof Content)[];

const differs =
  <Content extends object>(one: Partial<Content>, other: Partial<Content>) =>
  (field: keyof Content): boolean =>
    toText(one[field]) !== toText(other[field]);

/** The record with these fields as the other one has them. */
const withFields = <Content extends object>(
  record: Content,
  fields: (keyof Content)[],
  other: Content,
): Content => ({ ...record, ...Object.fromEntries(fields.map(field => [field, other[field]])) });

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
  ) {}

  /**
   * What is to be sent. Where both have changed the same field, it fails once with a text for the user: whoever sends
   * his form again means it.
   */
  async over(mine: Content, readNewest: () => Promise<Content>): Promise<Content> {
    const newest = await readNewest();
    const isMissing = differs(newest, this.tried);
    const arrived = fieldsOf(this.tried).filter(field => !isMissing(field));
    this.begin = withFields(this.begin, arrived, newest);
    const own = fieldsOf(mine).filter(differs(mine, this.begin));
    const changedByBoth = own.filter(differs(newest, this.begin)).filter(differs(newest, mine));
    this.begin = withFields(this.begin, changedByBoth, newest);
    if (changedByBoth.length > 0) throw new Error(CHANGED_BY_BOTH);
    this.tried = Object.fromEntries(own.map(field => [field, mine[field]])) as Partial<Content>;
    return withFields(newest, own, mine);
  }
}
