import { PinYinUtil } from './PinYinUtil';

export const CharacterUtil = {
  /** Where a name stands in an alphabetical list: "A" to "Z", or "#". */
  getFirstCharacter(text?: string | null): string {
    const letter = PinYinUtil.getFirstLetter((text ?? '').trim().slice(0, 1)).toUpperCase();
    return /^[A-Z]$/.test(letter) ? letter : '#';
  },
};
