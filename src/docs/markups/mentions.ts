import type { MarkupMember } from '@/api/markups';
import type { Id } from '@/core/types';

/** Somebody whom the user has picked to be told of a comment. */
export type KnownUser = Pick<MarkupMember, 'userId' | 'name'>;

export const LONGEST_COMMENT = 255;

interface TextRun {
  text: string;
  isMention?: boolean;
}

export const toMentions = (users: KnownUser[]): string => users.map(({ name }) => `@${name} `).join('');

/** What goes over the limit is cut off at the end. */
export const insertText = (text: string, added: string, place = text.length): string =>
  (text.slice(0, place) + added + text.slice(place)).slice(0, LONGEST_COMMENT);

/** A mention is "@" with a known name, up to a blank, the next "@" or the end. */
export const splitMentions = (text: string, users: KnownUser[]): TextRun[] => {
  const names = users.map(({ name }) => name).sort((one, other) => other.length - one.length);
  const [start, ...pieces] = text.split('@');
  const runs = pieces.flatMap((piece): TextRun[] => {
    const name = names.find(known => piece === known || piece.startsWith(`${known} `));
    if (!name) return [{ text: `@${piece}` }];
    return [{ text: `@${name}`, isMention: true }, { text: piece.slice(name.length) }];
  });
  return [{ text: start }, ...runs].filter(run => run.text !== '');
};

/** Two people of one name are both told: nobody can see who of them was meant. */
export const findMentioned = (text: string, users: KnownUser[]): Id[] => {
  const mentions = splitMentions(text, users).filter(({ isMention }) => isMention);
  const isMentioned = ({ name }: KnownUser) => mentions.some(mention => mention.text === `@${name}`);
  return [...new Set(users.filter(isMentioned).map(({ userId }) => userId))];
};
