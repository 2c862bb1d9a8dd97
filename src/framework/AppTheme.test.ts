/*
 * Works out the contrast of two colours independently of the theme's code. By it the tests check
 * that `readable` makes bright colours dark enough for words on white, and that the greys for text
 * stand out from the page.
 */
import { AppTheme, readable } from './AppTheme';

/** As the accessibility guidelines define it. */
const brightness = (color: string) => {
  const [red, green, blue] = [1, 3, 5]
    .map(start => Number.parseInt(color.slice(start, start + 2), 16) / 255)
    .map(part => (part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4));
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
};

const contrast = (text: string, ground: string) => {
  // Sorted, so that it doesn't matter which colour is the brighter. Black and white give 1.05 /
  // 0.05 = 21.
  const [dark, bright] = [brightness(text), brightness(ground)].sort((one, other) => one - other);
  return (bright + 0.05) / (dark + 0.05);
};

const { todoColor, reviewColor, closedColor, draftColor, primaryColor } = AppTheme;

it.each([todoColor, reviewColor, closedColor, draftColor, primaryColor, '#FFA544', '#70c070', '#28DDD5'])(
  'words in %s can be read in the sun',
  color => {
    expect(contrast(readable(color), '#FFFFFF')).toBeGreaterThan(4.6);
  },
);

// The first is dark enough already, so no darkening step runs; the other two are handed back
// before any calculation.
it.each(['#222B36', '#FFFFFF', 'transparent'])('leaves %s as it is', color => {
  expect(readable(color).toUpperCase()).toBe(color.toUpperCase());
});

it('has no grey for words that is too bright for the page', () => {
  for (const color of [AppTheme.textColor, AppTheme.secondTextColor, AppTheme.thirdTextColor])
    expect(contrast(color, AppTheme.pageColor)).toBeGreaterThan(4.5);
});
