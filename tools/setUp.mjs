import { execFileSync, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';

export const ROOT = join(fileURLToPath(import.meta.url), '../..');

export const run = (command, args, env = {}, cwd = ROOT) => {
  const { status, error } = spawnSync(command, args, {
    cwd,
    stdio: 'inherit',
    env: { ...process.env, ...env },
  });
  if (error) throw error;
  if (status !== 0) process.exit(status ?? 1);
};

const listFiles = path => {
  if (!existsSync(path)) return [];
  if (statSync(path).isFile()) return [path];
  return readdirSync(path)
    .sort()
    .flatMap(name => listFiles(join(path, name)));
};

const hashOf = (paths, extra = '') => {
  const hash = createHash('md5').update(extra);
  for (const file of paths.flatMap(path => listFiles(join(ROOT, path)))) {
    if (/\.test\.tsx?$/.test(file)) continue;
    hash.update(relative(ROOT, file)).update(readFileSync(file));
  }
  return hash.digest('hex');
};

const isDone = (mark, hash) => existsSync(mark) && readFileSync(mark, 'utf8') === hash;

const STALE_LOCK_MS = 10 * 60 * 1000;
const sleep = ms => Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, ms);

const takeLock = folder => {
  for (;;) {
    try {
      return mkdirSync(folder);
    } catch {
      const isStale = existsSync(folder) && Date.now() - statSync(folder).mtimeMs > STALE_LOCK_MS;
      if (isStale) rmSync(folder, { recursive: true, force: true });
      else sleep(500);
    }
  }
};

export const installPackages = () => {
  const mark = join(ROOT, 'node_modules/.installed');
  const isInstalled = () => isDone(mark, hashOf(['package-lock.json']));
  if (isInstalled()) return;
  // Two installations at once, by a start and a test, would leave neither whole.
  const lock = join(ROOT, '.installing');
  takeLock(lock);
  process.on('exit', () => rmSync(lock, { recursive: true, force: true }));
  if (isInstalled()) return;
  run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error']);
  writeFileSync(mark, hashOf(['package-lock.json']));
};

const SOURCES = [
  'index.ts',
  'app.json',
  'babel.config.js',
  'metro.config.js',
  'package-lock.json',
  'src',
  'public',
  'images',
  'pages',
];

/** The builds that `npm start` and the journeys use. The full one has what the app is delivered without. */
const BUILDS = {
  phone: { shell: 'phone', features: 'hasForgetPwdModule,resetDefaultPassword' },
  web: { shell: 'web', features: 'hasForgetPwdModule,resetDefaultPassword,hasProjectModule' },
  full: { shell: 'phone', features: 'hasInpsectionFormsModule,hasProjectModule' },
  gallery: { shell: 'phone', features: '', settings: { EXPO_PUBLIC_GALLERY: '1' } },
};

export const settingsOf = name => {
  const { shell, features, settings } = BUILDS[name];
  return {
    ...settings,
    EXPO_OFFLINE: '1',
    EXPO_NO_TELEMETRY: '1',
    // `.env` names the phones' server; a browser asks the one that gave it the page.
    EXPO_NO_DOTENV: '1',
    EXPO_PUBLIC_SHELL: shell,
    EXPO_PUBLIC_FEATURES: process.env.EXPO_PUBLIC_FEATURES ?? features,
  };
};

/** The installed app keeps these files, so that it starts without a network. */
const listForOffline = (folder, hash) => {
  const files = listFiles(folder).map(file => `/${relative(folder, file)}`);
  const kept = files.filter(file => /^\/(_expo|assets)\//.test(file));
  writeFileSync(join(folder, 'app-files.json'), JSON.stringify(['/', ...kept]));
  const worker = join(folder, 'sw.js');
  writeFileSync(worker, readFileSync(worker, 'utf8').replace("BUILD = 'development'", `BUILD = '${hash}'`));
};

/** Where builds go; several people at one checkout give each their own. */
export const DIST = process.env.DIST ?? join(ROOT, 'dist');

/** Builds the app for the browser when its sources have changed; answers the folder. */
export const buildApp = (name = 'phone') => {
  run(process.execPath, [join(ROOT, 'tools/viewerPage.mjs')]);
  const folder = join(DIST, name);
  const settings = settingsOf(name);
  const given = Object.entries({ ...process.env, ...settings }).filter(([name]) =>
    name.startsWith('EXPO_PUBLIC_'),
  );
  const hash = hashOf(SOURCES, JSON.stringify(given.sort()));
  const mark = join(DIST, `${name}.built`);
  if (isDone(mark, hash)) return folder;
  // A build that fails leaves its folder empty.
  rmSync(mark, { force: true });
  run('npx', ['expo', 'export', '--platform', 'web', '--output-dir', folder], settings);
  listForOffline(folder, hash);
  mkdirSync(DIST, { recursive: true });
  writeFileSync(mark, hash);
  return folder;
};

/** A one-line app, to measure ours against. */
export const buildBareApp = () => {
  const folder = join(DIST, 'bare');
  const source = 'tools/bench/bareApp';
  const hash = hashOf(['package-lock.json', `${source}/index.js`, `${source}/metro.config.js`]);
  const mark = join(DIST, 'bare.built');
  if (isDone(mark, hash)) return folder;
  const settings = { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' };
  run('npx', ['expo', 'export', '--platform', 'web', '--output-dir', folder], settings, join(ROOT, source));
  writeFileSync(mark, hash);
  return folder;
};

const BROWSERS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

const onPath = name => {
  const { status, stdout } = spawnSync('which', [name], { encoding: 'utf8' });
  return status === 0 ? stdout.trim() : null;
};

const findBrowser = () => process.env.CHROMIUM_PATH || BROWSERS.map(onPath).find(Boolean);

/** The journeys need a browser, and a font without which every Chinese text is a row of boxes. */
export const ensureBrowser = () => {
  if (!findBrowser() && process.getuid?.() === 0 && onPath('apt-get')) {
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    execFileSync('apt-get', ['update', '-qq'], { stdio: 'inherit', env });
    const packages = ['chromium', 'fonts-noto-cjk'];
    execFileSync('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...packages], {
      stdio: 'inherit',
      env,
    });
  }
  const browser = findBrowser();
  if (browser) return browser;
  console.error('The browser journeys need Chromium: install it, or name it in CHROMIUM_PATH.');
  process.exit(1);
};
