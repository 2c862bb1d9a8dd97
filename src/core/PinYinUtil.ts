const FIRST_CHARACTER = 0x4e00;

/** The tables are large and few screens sort by name, so they are read when one does. */
const loadSyllables = () =>
  (require('./pinyin/tables/syllables') as typeof import('./pinyin/tables/syllables')).syllables;
const loadInitials = () =>
  (require('./pinyin/tables/initials') as typeof import('./pinyin/tables/initials')).initials;

export class PinYinUtil {
  /** The syllable of each character; to be made once for many texts. */
  static getPinYinArr(): Map<string, string> {
    const syllables = new Map<string, string>();
    for (const line of loadSyllables().split('\n')) {
      const [, syllable, characters] = /^([a-z]+)(.+)$/.exec(line) ?? [];
      for (const character of characters) {
        if (!syllables.has(character)) syllables.set(character, syllable);
      }
    }
    return syllables;
  }

  /** A text that sorts as the name is spoken. */
  static getPinYin(text: string, syllables: Map<string, string>): string {
    return text.replace(/[\u4e00-\u9fa5]/g, character => syllables.get(character) ?? character);
  }

  /** The text with the capital initial in place of each Chinese character. */
  static getFirstLetter(text?: string | null): string {
    if (!text || /^ +$/.test(text)) return '';
    const initials = loadInitials();
    return text.replace(/[\u4e00-\u9fa5]/g, character => initials[character.charCodeAt(0) - FIRST_CHARACTER]);
  }
}
