import { Platform, StatusBar } from 'react-native';

const defaultTheme = {
  primaryColor: '#1F6FEB',
  primaryPressedColor: '#1558C0',
  navBarColor: '#FFFFFF',
  navBarTintColor: '#222B36',
  navBarShadowColor: '#E9EBEF',
  btnPrimaryColor: '#1F6FEB',
  btnPressedColor: '#1558C0',
  labelTextActionColor: '#1F6FEB',
  labelTextMenuActionColor: '#6BA6FF',
  imageTintColor: '#1F6FEB',
  transparentColor: 'transparent',

  textColor: '#222B36',
  secondTextColor: '#5B6675',
  thirdTextColor: '#8A94A3',
  placeholderColor: '#B0B8C4',
  pageColor: '#F5F6F8',
  cardColor: '#FFFFFF',
  lineColor: '#E9EBEF',
  todoColor: '#E5484D',
  reviewColor: '#F08C00',
  closedColor: '#2E9E5B',
  draftColor: '#6F899B',

  cardRadius: 12,
  buttonRadius: 10,
  pageMargin: 12,
  rowHeight: 50,
  touchSize: 44,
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
