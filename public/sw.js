// Plays the installed phone app in the browser: keeps the app's own files, so that it starts without a
// network, and serves the files that it stored on the device.
const BUILD = 'development';
const CACHE = `domvale-${BUILD}`;

const LIST = '/app-files.json';

/** The files of this version; the server may have the next one already. */
const listFiles = async () => {
  const cache = await caches.open(CACHE);
  if (!(await cache.match(LIST))) await cache.add(new Request(LIST, { cache: 'no-store' }));
  return (await cache.match(LIST)).json();
};

/** Takes over what an older version has: apart from the page, a file that changes gets another name. */
const keep = async file => {
  const cache = await caches.open(CACHE);
  if (await cache.match(file)) return;
  const known = file !== '/' && (await caches.match(file));
  await (known ? cache.put(file, known) : cache.add(new Request(file, { priority: 'low' })));
};

/** One after the other, so that whatever the user asks for meanwhile finds room on the line. */
const keepAll = async () => {
  for (const file of await listFiles()) await keep(file);
};

// The first screens need the page and its scripts, which the browser has just fetched. The rest follows when the page
// asks for it. An update must be whole before it replaces a version that works without a network.
const install = async () => {
  const isUpdate = (await caches.keys()).some(name => name !== CACHE);
  const files = await listFiles();
  await Promise.all(files.filter(file => isUpdate || !file.startsWith('/assets/')).map(keep));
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

// The page of a downloaded model is the app's own. Any other file came from somebody else: as a page it would run in the
// name of the app and find the user's sign-in.
const OWN_PAGE = /^\/bimcache\/[^/]+\/bimModel\/[^/]+\/[^/]+\/[^/]+\/index\.html$/;
const GUARD = { 'Content-Security-Policy': 'sandbox', 'X-Content-Type-Options': 'nosniff' };

const readDevice = async path => {
  try {
    const names = path.split('/').filter(Boolean).map(decodeURIComponent);
    let folder = await navigator.storage.getDirectory();
    for (const name of names.slice(0, -1)) folder = await folder.getDirectoryHandle(name);
    const file = await (await folder.getFileHandle(names.at(-1))).getFile();
    const type = TYPES[file.name.split('.').at(-1).toLowerCase()] ?? 'application/octet-stream';
    const guard = OWN_PAGE.test(`/${names.join('/')}`) ? {} : GUARD;
    return new Response(file, { headers: { ...ISOLATION, ...guard, 'Content-Type': type } });
  } catch {
    return new Response('', { status: 404, headers: ISOLATION });
  }
};

const isPageOfApp = request => request.mode === 'navigate' && new URL(request.url).pathname === '/';

const PATIENCE_MS = 2000;

// The newest app when the server answers soon, the kept one when it doesn't.
const openApp = async request => {
  const newest = fetch(request).then(
    response => (response.ok ? response : null),
    () => null,
  );
  const late = new Promise(resolve => setTimeout(resolve, PATIENCE_MS));
  return (
    (await Promise.race([newest, late])) ?? (await caches.match('/')) ?? (await newest) ?? Response.error()
  );
};

// Where the browser knows such routes, the app's scripts don't wait for this worker to wake up. Its page does: in a race
// between the network and this worker it sometimes never comes, when there is no network.
const ROUTES = [{ condition: { urlPattern: { pathname: '/_expo/*' } }, source: { cacheName: CACHE } }];

self.addEventListener('install', event => {
  event.waitUntil(install());
  event.addRoutes?.(ROUTES).catch(() => undefined);
});
self.addEventListener('activate', event => event.waitUntil(activate()));
// Answers whether the whole app is on the device.
self.addEventListener('message', event => {
  const answer = isWhole => event.ports[0]?.postMessage(isWhole);
  event.waitUntil(
    keepAll().then(
      () => answer(true),
      () => answer(false),
    ),
  );
});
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
