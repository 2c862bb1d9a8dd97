import { files } from './files';

/** Serves downloaded packages to the pages shown inside the app. */
export interface LocalServer {
  /** Ends in "/"; a path relative to the cache root follows. */
  ROOT_URL: string;
  startServer(callback: (isRunning: boolean) => void): void;
  stopServer(): void;
}

/** The service worker answers these addresses from the app's own files; it lives as long as the page. */
export const localServer: LocalServer = {
  get ROOT_URL() {
    return `${files.address(files.cacheRoot)}/`;
  },
  startServer(callback) {
    if (!navigator.serviceWorker) return callback(false);
    navigator.serviceWorker.ready.then(
      () => callback(true),
      () => callback(false),
    );
  },
  stopServer: () => undefined,
};
