/*
 * Serves files under the cache root on the loopback address; one that can't be opened answers 404.
 */
import { createReadStream } from 'node:fs';
import { createServer } from 'node:http';
import { files } from './files';
import type { LocalServer } from './localServer';

/**
 * Process 54321 gets port 14321, so processes running side by side seldom collide.
 */
const PORT = 10000 + (process.pid % 10000);

const server = createServer((request, response) => {
  // The query goes before decoding, so an encoded question mark stays in the name.
  const path = decodeURIComponent((request.url ?? '/').split('?')[0]);
  createReadStream(`${files.cacheRoot}${path}`)
    .on('error', () => response.writeHead(404).end())
    .pipe(response);
});

export const localServer: LocalServer = {
  ROOT_URL: `http://127.0.0.1:${PORT}/`,
  startServer: callback => void server.listen(PORT, '127.0.0.1', () => callback(true)),
  stopServer: () => void server.close(),
};
