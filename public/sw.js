// Plays the installed phone app in the browser: keeps the app's own files, so that it starts without a
// network, and serves the files that it stored on the device.
const BUILD = 'development';
const CACHE = `domvale-${BUILD}`;

const install = async () => {
  const cache = await caches.open(CACHE);
  const response = await fetch('/app-files.json', { cache: 'no-store' });
  if (response.ok) await cache.addAll(await response.json());
  await self.skipWaiting();
};

const activate = async () => {
  const names = await caches.keys();
  await Promise.all(names.filter(name => name !== CACHE).map(name => caches.delete(name)));
  await self.clients.claim();
};

const ISOLATION = {
  'Cross-Origin-Opener-Policy': 'same-origin',
  'Cross-Origin-Embedder-Policy': 'credentialless',
  'Cross-Origin-Resource-Policy': 'same-origin',
};

const TYPES = {
  html: 'text/html; charset=utf-8',
  js: 'text/javascript',
  css: 'text/css',
  json: 'application/json',
  svg: 'image/svg+xml',
  png: 'image/png',
  jpg: 'image/jpeg',
  pdf: 'application/pdf',
  wasm: 'application/wasm',
};

const readDevice = async path => {
  try {
    const names = path.split('/').filter(Boolean).map(decodeURIComponent);
    let folder = await navigator.storage.getDirectory();
    for (const name of names.slice(0, -1)) folder = await folder.getDirectoryHandle(name);
    const file = await (await folder.getFileHandle(names.at(-1))).getFile();
    const type = TYPES[file.name.split('.').at(-1).toLowerCase()] ?? 'application/octet-stream';
    return new Response(file, { headers: { ...ISOLATION, 'Content-Type': type } });
  } catch {
    return new Response('', { status: 404, headers: ISOLATION });
  }
};

const isPageOfApp = request => request.mode === 'navigate' && new URL(request.url).pathname === '/';

// The newest app when the server answers, the kept one when it doesn't.
const openApp = async request => {
  try {
    const response = await fetch(request);
    if (response.ok) return response;
  } catch {
    // No network: the kept page follows.
  }
  return (await caches.match('/')) ?? Response.error();
};

// Where the browser knows such routes, the app starts without waiting for this worker to wake up.
const ROUTES = [
  { condition: { urlPattern: { pathname: '/_expo/*' } }, source: { cacheName: CACHE } },
  { condition: { requestMode: 'navigate' }, source: 'race-network-and-fetch-handler' },
];

self.addEventListener('install', event => {
  event.waitUntil(install());
  event.addRoutes?.(ROUTES).catch(() => undefined);
});
self.addEventListener('activate', event => event.waitUntil(activate()));
self.addEventListener('fetch', event => {
  const { request } = event;
  const url = new URL(request.url);
  if (request.method !== 'GET' || url.origin !== self.location.origin) return;
  if (url.pathname.startsWith('/device/'))
    event.respondWith(readDevice(url.pathname.slice('/device'.length)));
  else if (isPageOfApp(request)) event.respondWith(openApp(request));
  else if (/^\/(_expo|assets|pages)\//.test(url.pathname)) {
    event.respondWith(caches.match(request).then(kept => kept ?? fetch(request)));
  }
});
