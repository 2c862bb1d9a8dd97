import { files } from './files';
import type { LocalServer } from './localServer';

/** The web view reads the package folder itself, so nothing else on the phone or in its network can. */
export const localServer: LocalServer = {
  ROOT_URL: `${files.address(files.cacheRoot)}/`,
  startServer: callback => callback(true),
  stopServer: () => undefined,
};
