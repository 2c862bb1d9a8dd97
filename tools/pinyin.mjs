// Makes the tables of src/core/pinyin/tables from the dictionary of pinyin-pro: node tools/pinyin.mjs
import { mkdirSync, writeFileSync } from 'node:fs';
import { pinyin } from 'pinyin-pro';

const DATA = '../node_modules/pinyin-pro/dist/esm/data';
const TABLES = new URL('../src/core/pinyin/tables/', import.meta.url);
const FIRST = 0x4e00;
const LAST = 0x9fa5;

/** Interjections, and a dialect's "tei": nobody sorts by them. */
const NO_SYLLABLES = ['m', 'n', 'ng', 'hng', 'tei'];
/** An everyday reading ("to fill a bowl") that the dictionary's words happen to leave out. */
const KEPT = ['盛'];
const WITHOUT_VOWEL = { 嗯: ['en'] };

const range = (from, to) => Array.from({ length: to - from + 1 }, (_, index) => from + index);

const decoder = new TextDecoder('gb2312');
const characters = range(0xb0, 0xf7)
  .flatMap(row => range(0xa1, 0xfe).map(cell => decoder.decode(Uint8Array.of(row, cell))))
  .filter(character => /^[\u4e00-\u9fa5]$/.test(character));

const toSyllable = toned =>
  toned
    .normalize('NFD')
    .replace(/u\u0308/g, 'v')
    .replace(/[\u0300-\u036f]/g, '');

/** The usual reading first. */
const knownReadings = character =>
  WITHOUT_VOWEL[character] ?? [
    ...new Set(
      pinyin(character, { multiple: true, type: 'array' })
        .map(toSyllable)
        .filter(syllable => !NO_SYLLABLES.includes(syllable)),
    ),
  ];

const loadWords = async name => Object.entries((await import(`${DATA}/${name}.mjs`)).default);

const readingsInWords = words =>
  words.flatMap(([word, readings]) => {
    const syllables = readings.split(' ').map(toSyllable);
    return [...word].map((character, index) => character + syllables[index]);
  });

const words = (await Promise.all(['dict2', 'dict3', 'dict4', 'dict5'].map(loadWords))).flat();
const used = readingsInWords(words);
const usedReadings = new Set([...used, ...readingsInWords(await loadWords('surname'))]);
const uses = new Map();
for (const [character] of used) uses.set(character, (uses.get(character) ?? 0) + 1);

/**
 * The dictionary lists readings that died out long ago. Further readings count when a word or a surname has
 * one of them, or when the character is too rare for words to tell.
 */
const currentReadings = character => {
  const [main, ...others] = knownReadings(character);
  const isRare = (uses.get(character) ?? 0) < 2;
  const isKept =
    isRare || KEPT.includes(character) || others.some(other => usedReadings.has(character + other));
  return isKept ? [main, ...others] : [main];
};

const readings = new Map(characters.map(character => [character, currentReadings(character)]));

/** By pairs of syllables: how much goes wrong when the first stands before the second. */
const mistakes = new Map();
for (const [character, [main, ...others]] of readings) {
  for (const other of others) {
    const pair = `${other} ${main}`;
    mistakes.set(pair, (mistakes.get(pair) ?? 0) + 1 + (uses.get(character) ?? 0));
  }
}
const mistakesOf = (first, second) => mistakes.get(`${first} ${second}`) ?? 0;

/** Where in the order a syllable causes the fewest mistakes. */
const bestPlace = (order, syllable) => {
  let cost = 0;
  let best = { cost, place: 0 };
  order.forEach((other, index) => {
    cost += mistakesOf(other, syllable) - mistakesOf(syllable, other);
    if (cost < best.cost) best = { cost, place: index + 1 };
  });
  return best.place;
};

/**
 * A character takes the first syllable that lists it, so usual readings have to stand before others. Moving
 * one syllable after the other to its best place soon changes nothing more.
 */
const orderSyllables = () => {
  let order = [...new Set([...readings.values()].flat())].sort();
  for (let round = 0; round < 20; round += 1) {
    for (const syllable of [...order]) {
      const others = order.filter(other => other !== syllable);
      order = others.toSpliced(bestPlace(others, syllable), 0, syllable);
    }
  }
  return order;
};

const syllableLines = orderSyllables().map(
  syllable => syllable + characters.filter(character => readings.get(character).includes(syllable)).join(''),
);

/** Z stands for the few characters without a known reading, which puts them last. */
const toInitial = code => {
  const [letter] = toSyllable(pinyin(String.fromCharCode(code)));
  return /[a-z]/.test(letter) ? letter.toUpperCase() : 'Z';
};
const initials = range(FIRST, LAST).map(toInitial).join('');

mkdirSync(TABLES, { recursive: true });
const write = (name, comment, text) =>
  writeFileSync(
    new URL(`${name}.ts`, TABLES),
    `// Made by tools/pinyin.mjs. ${comment}\nexport const ${name} = \`${text}\`;\n`,
  );
write('syllables', 'Each line is a syllable and the characters that are read so.', syllableLines.join('\n'));
write('initials', 'One letter for each character from U+4E00 on.', initials);
