// Draws the app's icons anew, for phones and browsers: `node tools/icons.mjs`.
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { ensureBrowser, ROOT } from './setUp.mjs';

const BLUE = '#1F6FEB';
const DARK_BLUE = '#1558C0';

/** The crane of the login page, in a square of 256. */
const readCrane = () => {
  const drawing = readFileSync(
    join(ROOT, 'node_modules/phosphor-react-native/src/defs/CraneTower.tsx'),
    'utf8',
  );
  return drawing.match(/'regular',[\s\S]*?d="([^"]+)"/)[1];
};

const GROUND = `<defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="${BLUE}"/><stop offset="1" stop-color="${DARK_BLUE}"/></linearGradient></defs>`;

/** `share` is the crane's part of the width; `radius` that of the ground's corners, without a ground when missing. */
const draw = ({ share, radius }) => {
  const scale = (share * 100) / 256;
  const edge = (100 - share * 100) / 2;
  const ground =
    radius === undefined
      ? ''
      : `${GROUND}<rect width="100" height="100" rx="${radius * 100}" fill="url(#g)"/>`;
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100">${ground}<path transform="translate(${edge} ${edge}) scale(${scale})" fill="#fff" d="${readCrane()}"/></svg>\n`;
};

const logo = draw({ share: 0.58, radius: 0.26 });
const fullGround = draw({ share: 0.58, radius: 0 });
/** Android cuts its own shape out and shows two thirds of the width at most. */
const crane = draw({ share: 0.4 });

const PICTURES = {
  'images/icon.png': [fullGround, 1024],
  'images/adaptiveIcon.png': [crane, 1024],
  'images/notificationIcon.png': [draw({ share: 1 }), 96],
  'images/splash.png': [logo, 512],
  'public/icons/180.png': [fullGround, 180],
  'public/icons/192.png': [logo, 192],
  'public/icons/512.png': [logo, 512],
  'public/icons/maskable.png': [draw({ share: 0.5, radius: 0 }), 512],
};

// Small in a browser's tab, so the crane fills it.
writeFileSync(join(ROOT, 'public/icons/tab.svg'), draw({ share: 0.74, radius: 0.22 }));
const browser = await chromium.launch({ executablePath: ensureBrowser() });
const page = await browser.newPage();
for (const [file, [picture, size]] of Object.entries(PICTURES)) {
  await page.setViewportSize({ width: size, height: size });
  await page.setContent(`<style>body { margin: 0 } svg { display: block; width: 100vw }</style>${picture}`);
  await page.screenshot({ path: join(ROOT, file), omitBackground: true });
}
await browser.close();
