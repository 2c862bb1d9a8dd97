import { storage } from '@/core/storage';
import { page } from '@/platform/page';

const decode = (value: string) =>
  value.replace(/%u([0-9a-f]{4})|((?:%[0-9a-f]{2})+)/gi, (text, unit?: string) => {
    if (unit) return String.fromCharCode(Number.parseInt(unit, 16));
    try {
      return decodeURIComponent(text);
    } catch {
      return text;
    }
  });

const readParameter = (query: string, name: string) => {
  const value = new RegExp(`(?:^|&)${name}=([^&]*)`).exec(query)?.[1];
  return value ? decode(value) : '';
};

/** A portal that opens the web build names its user in the address; the login page takes over from there. */
export const takeSignOnToken = (): void => {
  const query = page.search().replace(/^\?/, '');
  if (!query || storage.loginTokenThirdSkip) return;
  const parts = ['uid', 'timestamp', 'token'].map(name => readParameter(query, name));
  if (!parts.every(Boolean)) return;
  storage.signOutHere();
  page.replaceAddress(page.path());
  storage.loginTokenThird = ['ZEMH5', ...parts].join('_');
  storage.loginTokenThirdSkip = true;
};
