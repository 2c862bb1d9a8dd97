/*
 * Offers the ways to hand out a document link, as grid items that carry their own send function. A
 * sender takes a promise of the texts, so it can be started before the link is made. The senders
 * lean on one another: shareMore falls back to shareLink, and shareLink falls back to showText.
 * The platform is read once, when the module loads, and decides whether WeChat and QQ go through
 * the browser's share functions or through the phone's own question.
 */
import { Linking } from 'react-native';
import { Toast } from '@/framework/Toast';
import { clipboard } from '@/platform/clipboard';
import { platform } from '@/platform/platform';
import { shareText } from '@/platform/shareText';
import type { GridItem } from '@/ui/lists/KLVGridItem';
import { browserShare, type WebShare } from './browserShare';
import type { ShareTexts } from './shareTexts';
import { showText } from './showText';

/** Fails only where there is no link. */
type Send = (texts: Promise<ShareTexts>) => Promise<void>;

export interface ShareChannel extends GridItem {
  send: Send;
}

const shareLink: Send = async texts => {
  try {
    // The clipboard gets the promise and not the awaited text, because browsers may refuse a write
    // that starts too long after the tap.
    await clipboard.setText(texts.then(({ full }) => full));
    Toast.success('已复制到剪切板', 1.5);
  } catch {
    // If the texts themselves failed, this await throws again and the caller gets the rejection.
    // Only a failed copy ends in showText.
    showText((await texts).full);
  }
};

const shareEmail: Send = async texts => {
  const { full, fileName } = await texts;
  // The full text has line breaks, and names may hold an ampersand. Encoded as %0A and %26 they
  // stay inside their own parameter.
  const address = `mailto:?subject=${encodeURIComponent(fileName)}&body=${encodeURIComponent(full)}`;
  try {
    await Linking.openURL(address);
  } catch {
    Toast.fail('无法打开邮箱', 1.5);
  }
};

/** The phone asks which app gets the text; without such a question the user pastes it himself. */
const shareMore: Send = async texts => {
  const { title, full } = await texts;
  const isTaken = await shareText(title, full).catch(() => false);
  if (!isTaken) await shareLink(texts);
};

const shareFromPage =
  (share: (content: WebShare) => void): Send =>
  async texts => {
    // The fields shift by one: the password line becomes the title and the title becomes the
    // description, so the receiver sees the password in the shared card.
    const { link: url, password: title, title: desc } = await texts;
    share({ url, title, desc });
  };

const isWeb = platform.os === 'web';

const CHANNELS: (ShareChannel & { isOffered?(): boolean })[] = [
  {
    name: '微信',
    source: 'icon_share_wechat',
    send: isWeb ? shareFromPage(browserShare.shareWX) : shareMore,
    isOffered: browserShare.isSupportWX,
  },
  {
    name: 'QQ',
    source: 'icon_share_qq',
    send: isWeb ? shareFromPage(browserShare.shareQQ) : shareMore,
    isOffered: browserShare.isSupportQQ,
  },
  { name: '邮箱', source: 'icon_share_email', send: shareEmail, isOffered: browserShare.isSupportEMAIL },
  { name: '链接', source: 'icon_share_link', keyword: 'link', send: shareLink },
  { name: '更多', source: 'icon_share_more', send: shareMore, isOffered: () => false },
];

/** Phones reach every channel; a web page those that its browser knows a way to. */
export const listChannels = (): ShareChannel[] =>
  isWeb ? CHANNELS.filter(({ isOffered }) => !isOffered || isOffered()) : CHANNELS;
