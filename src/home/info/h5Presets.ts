/*
 * Builds menu entries from addresses that the environment variables name. Picking one hands its
 * address, with the sign-on added if there is one, to the load function of the caller.
 */
import type { MenuEntry } from '@/ui/bars/showMenu';

/** A test sign-on such as "uid=…&timestamp=…&token=…", given to the preset addresses only. */
const signOn = process.env.EXPO_PUBLIC_H5_SIGN_ON;

const groups: [title: string, addresses: Record<string, string | undefined>][] = [
  [
    '-------  本地版  -------',
    {
      Dornwell本地环境H5地址: process.env.EXPO_PUBLIC_H5_DORNWELL_LOCAL,
      标准版本地环境H5地址: process.env.EXPO_PUBLIC_H5_STANDARD_LOCAL,
    },
  ],
  [
    '-------  Dornwell版  -------',
    {
      Dornwell测试环境H5地址: process.env.EXPO_PUBLIC_H5_DORNWELL_TEST,
      Dornwell生产环境H5地址: process.env.EXPO_PUBLIC_H5_DORNWELL,
    },
  ],
  [
    '-------  标准版  -------',
    {
      标准版测试环境H5地址: process.env.EXPO_PUBLIC_H5_STANDARD_TEST,
      标准版生产环境H5地址: process.env.EXPO_PUBLIC_H5_STANDARD,
      标准版予发布环境H5地址: process.env.EXPO_PUBLIC_H5_STANDARD_PREVIEW,
    },
  ],
];

const withSignOn = (address: string) =>
  signOn ? `${address}${address.includes('?') ? '&' : '?'}${signOn}` : address;

/** The addresses that this build names, under the titles of their groups. */
export const listPresets = (load: (address: string) => void): MenuEntry[] =>
  groups.flatMap(([title, addresses]) => {
    // Variables that are unset or empty give no entry.
    const entries = Object.entries(addresses).flatMap(([text, address]) =>
      address ? [{ text, onPress: () => load(withSignOn(address)) }] : [],
    );
    // A group left without entries loses its title too, so the menu has no heading with nothing
    // below it.
    return entries.length > 0 ? [{ text: title }, ...entries] : [];
  });
