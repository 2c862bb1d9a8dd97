import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { readCode } from './readCode';

const PAGES = new Map<string, RouteName>([['/userinfo', 'TemperatureAddPage']]);

export const scanDispatcher = {
  /** Puts the page that a code names in place of the scanner; answers whether there is one. */
  dispatch(navigation: Navigation, text: string): boolean {
    const { path, pairs } = readCode(text);
    const page = PAGES.get(path);
    if (page) storage.replaceNext(navigation, page, { scanResult: pairs });
    return !!page;
  },
};
