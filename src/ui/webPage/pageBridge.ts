import { platform } from '@/platform/platform';

/** A page inside the app that takes commands. */
export interface HostedPage {
  inject(script: string): void;
}

/** What a page reports to the app. */
interface PageMessage {
  action: string;
  data?: unknown;
}

/** As a value in a script: valid JSON can hold line ends that older pages take for the end of a text. */
export const toJSON = (value: unknown): string =>
  JSON.stringify(value).replaceAll('\u2028', '\\u2028').replaceAll('\u2029', '\\u2029');

const SENDER = `window.callMessage = function (action, data) {
  if (action === undefined) action = 'unknown';
  if (!action) return console.log('无效调用');
  window.ReactNativeWebView.postMessage(JSON.stringify({ action: action, data: data === undefined ? {} : data }));
};`;

/** The script by which a page can report. The web build's pages bring their own. */
export const makeSender = (): string => (platform.os === 'web' ? '' : SENDER);

/** The message in a text posted by a page; nothing when it is none. */
export const readPageMessage = (text: string): PageMessage | undefined => {
  try {
    const message = JSON.parse(text);
    return typeof message?.action === 'string' ? message : undefined;
  } catch {
    return undefined;
  }
};
