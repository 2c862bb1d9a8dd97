import { createReadStream, existsSync, statSync } from 'node:fs';
import { extname, join, normalize } from 'node:path';
import type { FastifyInstance } from 'fastify';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css',
  '.json': 'application/json',
  '.wasm': 'application/wasm',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.ico': 'image/x-icon',
};

// The table database shares memory with its worker, which browsers allow only to isolated pages.
export const ISOLATION = {
  'Cross-Origin-Opener-Policy': 'same-origin',
  'Cross-Origin-Embedder-Policy': 'credentialless',
  'Cross-Origin-Resource-Policy': 'same-origin',
};

/** Serves the exported app and the pages shown inside it. */
export const serveFiles = (
  server: FastifyInstance,
  folders: Record<'app' | 'pages' | 'pdfLibrary', string>,
): void => {
  const find = (folder: string, path: string) => {
    const file = join(folder, normalize(`/${decodeURIComponent(path)}`));
    return existsSync(file) && statSync(file).isFile() ? file : null;
  };
  const serve = (url: string, folder: string, indexFile?: string) =>
    server.get(url, { config: { isStatic: true } }, async (request, reply) => {
      const path = indexFile ?? (request.params as { '*': string })['*'];
      const file = find(folder, path);
      if (!file) return reply.code(404).send({ message: 'Not found' });
      const isHashed = /[.-][0-9a-f]{32}\./.test(file);
      return reply
        .headers(ISOLATION)
        .header('Cache-Control', isHashed ? 'public, max-age=31536000, immutable' : 'no-cache')
        .type(TYPES[extname(file)] ?? 'application/octet-stream')
        .send(createReadStream(file));
    });
  serve('/', folders.app, 'index.html');
  for (const name of ['index.html', 'sw.js', 'app-files.json', 'favicon.ico'])
    serve(`/${name}`, folders.app, name);
  serve('/_expo/*', join(folders.app, '_expo'));
  serve('/assets/*', join(folders.app, 'assets'));
  serve('/pages/*', folders.pages);
  serve('/share.html', folders.pages, 'share/index.html');
  for (const place of ['', '/proxyStrova']) {
    serve(`${place}/viewing/viewCodes/:code/view`, folders.pages, 'docviewer/index.html');
  }
  serve('/ext/pdfviewer/web/viewer.html', folders.pages, 'pdfviewer/index.html');
  serve('/ext/pdfviewer/lib/*', folders.pdfLibrary);
};
