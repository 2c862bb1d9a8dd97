/*
 * Registers the GET routes that send files from three folders. One handler serves them all: it
 * looks up the file, sets its type, version and caching rule, and then answers 304, compressed
 * bytes or a plain stream. The compressed copies are shared by all routes.
 */
import { createReadStream, existsSync, statSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { extname, join, normalize } from 'node:path';
import type { FastifyInstance } from 'fastify';
import { CompressedFiles } from './compress';

/**
 * The keys are compared as written, so '.PNG' finds no entry and goes out as plain bytes.
 */
const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css',
  '.json': 'application/json',
  '.webmanifest': 'application/manifest+json',
  '.wasm': 'application/wasm',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.ico': 'image/x-icon',
};

/** What every answer carries. */
export const HEADERS = {
  // The table database shares memory with its worker, which browsers allow only to isolated pages.
  'Cross-Origin-Opener-Policy': 'same-origin',
  'Cross-Origin-Embedder-Policy': 'credentialless',
  'Cross-Origin-Resource-Policy': 'same-origin',
  'X-Content-Type-Options': 'nosniff',
  'Content-Security-Policy': "frame-ancestors 'self'",
};

const COMPRESSED = ['.html', '.js', '.mjs', '.css', '.json', '.wasm', '.svg', '.ttf'];

/** Serves the exported app and the pages shown inside it. */
export const serveFiles = (
  server: FastifyInstance,
  folders: Record<'app' | 'pages' | 'pdfLibrary', string>,
): void => {
  const compressed = new CompressedFiles();
  // Because of the leading slash, normalize drops every '..' that would climb above the root:
  // '../../a.js' becomes '/a.js' and is looked for inside the folder. A folder counts as not
  // found.
  const find = (folder: string, path: string) => {
    const file = join(folder, normalize(`/${path}`));
    if (!existsSync(file)) return null;
    const found = statSync(file);
    // Size and time of change stand for the content, which need not be read for a 304.
    return found.isFile() ? { file, version: `W/"${found.size}-${found.mtimeMs}"` } : null;
  };
  const serve = (url: string, folder: string, indexFile?: string) =>
    server.get(url, { config: { isStatic: true } }, async (request, reply) => {
      // Only a route ending in * has this parameter, so each other route must name its indexFile.
      const found = find(folder, indexFile ?? (request.params as { '*': string })['*']);
      if (!found) return reply.code(404).send({ message: 'Not found' });
      const { file, version } = found;
      // A name with 32 hex digits changes with its content and may be kept for a year. Others are
      // asked for again each time, which mostly costs just a 304.
      const isHashed = /[.-][0-9a-f]{32}\./.test(file);
      reply
        .header('Cache-Control', isHashed ? 'public, max-age=31536000, immutable' : 'no-cache')
        .header('ETag', version)
        .type(TYPES[extname(file)] ?? 'application/octet-stream');
      if (request.headers['if-none-match'] === version) return reply.code(304).send();
      const isText = COMPRESSED.includes(extname(file));
      // The version is part of the key, so a changed file is not answered with its old compressed
      // bytes. Where this yields nothing, the file is streamed.
      const bytes = isText && (await compressed.get(request, reply, file + version, () => readFile(file)));
      return reply.send(bytes || createReadStream(file));
    });
  serve('/', folders.app, 'index.html');
  // There is no wildcard for the top folder, so a new file there needs its name in this list.
  for (const name of ['index.html', 'sw.js', 'app-files.json', 'favicon.ico', 'manifest.webmanifest'])
    serve(`/${name}`, folders.app, name);
  serve('/_expo/*', join(folders.app, '_expo'));
  serve('/assets/*', join(folders.app, 'assets'));
  serve('/icons/*', join(folders.app, 'icons'));
  serve('/pages/*', folders.pages);
  serve('/share.html', folders.pages, 'share/index.html');
  for (const place of ['', '/proxyStrova']) {
    // The code is not looked at here; every code gets the same page.
    serve(`${place}/viewing/viewCodes/:code/view`, folders.pages, 'docviewer/index.html');
  }
  serve('/ext/pdfviewer/web/viewer.html', folders.pages, 'pdfviewer/index.html');
  serve('/ext/pdfviewer/web/worker.js', folders.pages, 'pdfviewer/worker.js');
  serve('/ext/pdfviewer/lib/*', folders.pdfLibrary);
};
