import { AppTheme } from '@/framework/AppTheme';

/** For a header with several buttons on a side: a long title ends where they do. Words take the room of two or three. */
export const roomForButtons = (left: number, right = 1) => ({
  headerLeftContainerStyle: { minWidth: left * AppTheme.touchSize },
  headerTitleContainerStyle: { flexShrink: 1, marginHorizontal: 4 },
  headerRightContainerStyle: { minWidth: right * AppTheme.touchSize },
});
