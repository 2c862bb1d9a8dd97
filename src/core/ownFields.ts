/**
 * What the user himself types, measures, photographs and chooses of a record, by the names of its fields; of a list or
 * of a part, those of its members. What the app adds is not among it: names that the server has too, the user's own
 * company, this moment as the date. The server may know that better.
 */
export type OwnFields<Content extends object = Record<string, unknown>> = readonly (
  | Extract<keyof Content, string>
  | { readonly [Name in keyof Content]?: OwnFields }
)[];

/** Each field with those of its members, if it has some. */
export const listOwn = (own: OwnFields): [name: string, members?: OwnFields][] =>
  own.flatMap((field): [string, OwnFields?][] =>
    typeof field === 'string' ? [[field]] : Object.entries(field),
  );

/** As long as one of two photos has not been uploaded: after that each has an `objectId` of its own. */
export const PHOTO_FIELDS: OwnFields = ['name'];
