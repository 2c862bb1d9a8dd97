/*
 * Recognises the QQ and UC browsers by their user agent and shares a page through the objects they
 * offer to scripts. The support checks and the share functions rest on the same version tests,
 * made anew at each call, so the page can ask first and share afterwards.
 */
import { Toast } from '@/framework/Toast';

export interface WebShare {
  url: string;
  title: string;
  desc: string;
}

/** What some browsers offer to their pages. */
interface SharingWindow {
  browser?: { app?: { share(request: object): void } };
  qb?: { share(request: object): void };
  ucweb?: { startRequest(name: string, values: string[]): void };
  ucbrowser?: { web_share(...values: string[]): void };
}

type Target = 'QQ' | 'weixin';

/**
 * The UC browser takes the code for the phone's system, the QQ browser one code for both systems.
 */
const CODES: Record<Target, { iPhone: string; Android: string; qqBrowser: string | number }> = {
  QQ: { iPhone: 'kQQ', Android: 'QQ', qqBrowser: '4' },
  weixin: { iPhone: 'kWeixin', Android: 'WechatFriends', qqBrowser: 1 },
};

const SOURCE = 'Domvale';

/**
 * Empty where there is no navigator, which makes the version tests below fail quietly.
 */
const userAgent = () => globalThis.navigator?.userAgent ?? '';
const isWeixin = () => /MicroMessenger/i.test(userAgent());
const getPlantform = () => (/iPhone|iPod/.test(userAgent()) ? 'iPhone' : 'Android');

/** The first two parts of a version as a number; 0 for another browser. */
const getVersion = (token: string): number => {
  // Without the token there is no second part, so "0" stands in. From "5.3.1 ..." parseFloat reads
  // 5.3 and stops at the second point.
  const [, version = '0'] = userAgent().split(token);
  return Number.parseFloat(version) || 0;
};

/** 0: not to be used, 1: by the older interface, 2: by the newer one. */
const isQQBrowser = (): 0 | 1 | 2 => {
  // On Android 5.2 gives 0, 5.3 gives 1 and 5.4 gives 2; an iPhone goes straight from 0 to 2.
  const version = getVersion('MQQBrowser/');
  if (version < (getPlantform() === 'iPhone' ? 5.4 : 5.3)) return 0;
  return version < 5.4 ? 1 : 2;
};

const isUCBrowser = (): boolean => getVersion('UCBrowser/') >= (getPlantform() === 'iPhone' ? 10.2 : 9.7);

const shareFromQQBrowser = ({ url, title, desc: description }: WebShare, target: Target) => {
  const { browser, qb } = globalThis as SharingWindow;
  const toApp = CODES[target].qqBrowser;
  const request = { url, title, description, toApp, cus_txt: '请输入此时此刻想要分享的内容' };
  // The version alone is not enough: the matching object must exist too, or the user is told that
  // sharing is not supported.
  if (isQQBrowser() === 2 && browser?.app) browser.app.share(request);
  else if (isQQBrowser() === 1 && !browser && qb) qb.share(request);
  else Toast.info('浏览器不支持此分享功能', 1);
};

const shareFromUCBrowser = ({ url, title, desc }: WebShare, target: Target) => {
  const { ucweb, ucbrowser } = globalThis as SharingWindow;
  // The order is fixed, as the values are told apart by position; the empty ones keep the others
  // in place.
  const values = [title, desc, url, CODES[target][getPlantform()], '', `@${SOURCE}`, ''];
  if (ucweb) ucweb.startRequest('shell.page_share', values);
  else ucbrowser?.web_share(...values);
};

/**
 * The target is bound once, when the module loads, but the browser is looked at when the user
 * shares. In any other browser nothing happens.
 */
const shareTo = (target: Target) => (share: WebShare) => {
  if (isQQBrowser()) shareFromQQBrowser(share, target);
  else if (isUCBrowser()) shareFromUCBrowser(share, target);
};

/**
 * WeChat is excluded first because its user agent can also name a QQ browser version that is high
 * enough.
 */
const canShare = () => !isWeixin() && (isQQBrowser() > 0 || isUCBrowser());

/** Reaches other apps from a web page, where the browser around it knows a way. */
export const browserShare = {
  isSupportQQ: canShare,
  isSupportWX: canShare,
  isSupportEMAIL: () => !isWeixin(),
  shareQQ: shareTo('QQ'),
  shareWX: shareTo('weixin'),
};
