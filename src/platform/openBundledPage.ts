import { Asset } from 'expo-asset';

/** Where a page that comes with the app can be opened. */
export const openBundledPage = async (page: number): Promise<string> => {
  const { localUri, uri } = await Asset.fromModule(page).downloadAsync();
  const address = localUri ?? uri;
  // Browsers name the page by its path on the server, which would be taken for one on the device.
  return address.startsWith('/') ? window.location.origin + address : address;
};
