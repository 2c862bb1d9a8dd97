import type { Page } from '@/core/storage';

/**
 * A build with EXPO_PUBLIC_GALLERY=1 opens on a page that shows the shared widgets, where others show
 * the login page. Other builds leave it out.
 */
export const galleryPackage: { pages: Record<string, () => Page> } = {
  pages: process.env.EXPO_PUBLIC_GALLERY
    ? {
        LoginPage: () => require('@/ui/gallery/GalleryPage').GalleryPage,
        ListSample: () => require('@/ui/gallery/ListSample').ListSample,
        LetterSample: () => require('@/ui/gallery/LetterSample').LetterSample,
        PeriodSample: () => require('@/statistics/portal/period/PeriodSample').PeriodSample,
      }
    : {},
};
