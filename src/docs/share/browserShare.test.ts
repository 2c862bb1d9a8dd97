/*
 * Checks which ways of sharing are offered in which browser, by swapping the user agent before
 * asking browserShare.
 */
import { browserShare } from './browserShare';

const ANDROID = 'Mozilla/5.0 (Linux; Android 9)';
const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 12_0 like Mac OS X)';

/**
 * Needs configurable, or the second case could not define navigator again.
 */
const actAs = (userAgent: string) =>
  Object.defineProperty(globalThis, 'navigator', { configurable: true, value: { userAgent } });

// The WeChat case carries an MQQBrowser version that would pass by itself, which shows that WeChat
// is ruled out first. On an iPhone 5.3.1 reads as 5.3, below the 5.4 needed there.
it.each([
  ['Chrome', `${ANDROID} Chrome/120.0`, false, true],
  ['WeChat', `${ANDROID} MQQBrowser/6.2 micromessenger/8.0`, false, false],
  ['an old QQ browser', `${ANDROID} MQQBrowser/5.2.9`, false, true],
  ['the QQ browser', `${ANDROID} MQQBrowser/5.3.1`, true, true],
  ['the QQ browser of an iPhone', `${IPHONE} MQQBrowser/5.3.1`, false, true],
  ['the UC browser', `${ANDROID} UCBrowser/9.7.0`, true, true],
  ['an old UC browser of an iPhone', `${IPHONE} UCBrowser/10.1`, false, true],
])('knows the ways out of %s', (_, userAgent, canShare, canMail) => {
  actAs(userAgent);
  expect([browserShare.isSupportQQ(), browserShare.isSupportWX(), browserShare.isSupportEMAIL()]).toEqual([
    canShare,
    canShare,
    canMail,
  ]);
});
