import { Platform, StatusBar } from 'react-native';
import { stateColors } from './states';

const defaultTheme = {
  primaryColor: '#1F6FEB',
  primaryPressedColor: '#1558C0',
  navBarColor: '#FFFFFF',
  navBarTintColor: '#222B36',
  navBarShadowColor: '#E9EBEF',
  btnPrimaryColor: '#1F6FEB',
  btnPressedColor: '#1558C0',
  /** Of buttons that can't be pressed yet, with dark words. */
  waitingColor: '#C8C8C8',
  labelTextActionColor: '#1F6FEB',
  labelTextMenuActionColor: '#6BA6FF',
  imageTintColor: '#1F6FEB',
  transparentColor: 'transparent',

  textColor: '#222B36',
  secondTextColor: '#5B6675',
  thirdTextColor: '#6A717D',
  /** Of quiet pictures. */
  iconColor: '#8A94A3',
  /** Of empty inputs only. */
  placeholderColor: '#72777E',
  pageColor: '#F5F6F8',
  cardColor: '#FFFFFF',
  lineColor: '#E9EBEF',
  // Of dots, bars and icons. Words in them go through `readable`.
  todoColor: stateColors.todo,
  reviewColor: stateColors.review,
  closedColor: stateColors.closed,
  draftColor: stateColors.draft,

  cardRadius: 12,
  buttonRadius: 10,
  pageMargin: 12,
  rowHeight: 50,
  touchSize: 44,
  /** Headers have no room for texts of twice the size. */
  headerTextScale: 1.3,
  statusBarHeight: Platform.OS === 'android' ? (StatusBar.currentHeight ?? 0) : 0,
};

export type Theme = typeof defaultTheme;

const themes: Record<string, Theme> = { default: defaultTheme };

/** The active theme: its colours and measures are members of this object. */
export const AppTheme: Theme & { themes: typeof themes; set(theme: Theme | undefined): void } = {
  ...defaultTheme,
  themes,
  set(theme) {
    Object.assign(AppTheme, theme ?? defaultTheme);
  },
};

/** A state's own colour as a quiet background for its text. */
export const tint = (color: string, share = 0.08): string =>
  `${color}${Math.round(share * 255)
    .toString(16)
    .padStart(2, '0')}`;

const MIN_CONTRAST = 4.5;

const TEXT_COLORS: Record<string, string | undefined> = {
  [defaultTheme.todoColor]: '#C63E43',
  [defaultTheme.reviewColor]: '#A66100',
  [defaultTheme.closedColor]: '#25804A',
  [defaultTheme.draftColor]: '#5E7483',
  [defaultTheme.primaryColor]: defaultTheme.primaryPressedColor,
};

const partsOf = (color: string) => [1, 3, 5].map(start => Number.parseInt(color.slice(start, start + 2), 16));
const toColor = (parts: number[]) =>
  `#${parts.map(part => Math.round(part).toString(16).padStart(2, '0')).join('')}`;

const brightnessOf = (parts: number[]) => {
  const [red, green, blue] = parts.map(part =>
    part <= 10 ? part / 3295 : ((part / 255 + 0.055) / 1.055) ** 2.4,
  );
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
};

const darken = (color: string): string => {
  const bright = partsOf(color);
  // Its own tint on white is the darkest ground on which it stands.
  const ground = brightnessOf(bright.map(part => part * 0.08 + 255 * 0.92)) + 0.05;
  let text = bright;
  while (ground / (brightnessOf(text) + 0.05) < MIN_CONTRAST) text = text.map(part => part * 0.98);
  return toColor(text);
};

/** A bright colour as it has to be for words, which are read in the sun. White ones stand on a coloured ground. */
export const readable = (color: string): string => {
  const known = color.toUpperCase();
  if (!/^#[0-9A-F]{6}$/.test(known) || known === '#FFFFFF') return color;
  TEXT_COLORS[known] ??= darken(known);
  return TEXT_COLORS[known];
};

/** The colour for words on a coloured ground: white, unless the ground is too bright. */
export const wordsOn = (ground: unknown): string => {
  const isBright =
    typeof ground === 'string' &&
    /^#[0-9A-F]{6}$/i.test(ground) &&
    1.05 / (brightnessOf(partsOf(ground)) + 0.05) < MIN_CONTRAST;
  return isBright ? defaultTheme.textColor : '#FFFFFF';
};
