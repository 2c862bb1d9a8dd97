import { AppTheme } from '@/framework/AppTheme';

/** For a header with several buttons on its left: a long title ends where they do. */
export const roomForButtons = (count: number) => ({
  headerLeftContainerStyle: { minWidth: count * AppTheme.touchSize },
  headerTitleContainerStyle: { flexShrink: 1, marginHorizontal: 4 },
  headerRightContainerStyle: { minWidth: AppTheme.touchSize },
});
