// Makes each page that the app shows inside itself one file without neighbours: phones carry it with downloaded models.
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { buildSync } from 'esbuild';

const ROOT = join(fileURLToPath(import.meta.url), '../..');
const PAGES = join(ROOT, 'pages');
const OUTPUT = join(PAGES, 'dist');
const NAMES = readdirSync(PAGES).filter(
  name => name !== 'dist' && existsSync(join(PAGES, name, 'index.html')),
);

const FILLED = [join(PAGES, 'shared/fillGaps.ts')];

const bundle = (entryPoint, options) => {
  const { outputFiles } = buildSync({
    entryPoints: [entryPoint],
    bundle: true,
    minify: true,
    write: false,
    // Phones keep the web view that they came with, unless the maker's shop brings newer ones.
    target: ['chrome64', 'safari16'],
    tsconfig: join(ROOT, 'tsconfig.json'),
    loader: { '.svg': 'dataurl', '.gif': 'dataurl' },
    // The PDF library's style sheet names icons of a tool bar that it doesn't bring along and we don't show.
    external: ['images/checkmark.svg', 'images/treeitem-*', 'images/pages_*', 'images/toolbarButton-*'],
    ...options,
  });
  return outputFiles[0].text;
};

const bundleScript = (file, options) => {
  const script = bundle(join(PAGES, file), { format: 'iife', ...options });
  return `<script>${script.replaceAll('</script', '<\\/script')}</script>`;
};

const write = (file, text) => {
  // Another build may be reading the page at this moment.
  writeFileSync(`${file}.${process.pid}`, text);
  renameSync(`${file}.${process.pid}`, file);
};

const build = name => {
  const folder = join(PAGES, name);
  const script = bundleScript(`${name}/main.ts`, {
    inject: FILLED,
    footer: { js: 'window.hasStarted = true;' },
  });
  const page = readFileSync(join(folder, 'index.html'), 'utf8')
    .replace('<!-- styles -->', () => `<style>${bundle(join(folder, 'page.css'))}</style>`)
    .replace('<!-- script -->', () => script + bundleScript('shared/tellFailedStart.ts'));
  mkdirSync(join(OUTPUT, name), { recursive: true });
  write(join(OUTPUT, name, 'index.html'), page);
};

/** What the pages take from the app besides types. */
const APP_SOURCES = ['src/framework/states.ts', 'src/framework/constants.ts'];

const hashSources = () => {
  const hash = createHash('md5');
  for (const file of ['package-lock.json', ...APP_SOURCES]) hash.update(readFileSync(join(ROOT, file)));
  for (const folder of [...NAMES, 'shared']) {
    for (const name of readdirSync(join(PAGES, folder)).sort())
      hash.update(readFileSync(join(PAGES, folder, name)));
  }
  return hash.update(readFileSync(fileURLToPath(import.meta.url))).digest('hex');
};

/** Does nothing unless a source has changed. */
export const buildPages = () => {
  const mark = join(OUTPUT, '.built');
  const hash = hashSources();
  if (existsSync(mark) && readFileSync(mark, 'utf8') === hash) return;
  for (const name of NAMES) build(name);
  const worker = join(ROOT, 'node_modules/pdfjs-dist/legacy/build/pdf.worker.mjs');
  write(join(OUTPUT, 'pdfviewer/worker.js'), bundle(worker, { format: 'iife', inject: FILLED }));
  writeFileSync(mark, hash);
};

// The tests' set-up.
export default buildPages;
if (process.argv[1] === fileURLToPath(import.meta.url)) buildPages();
