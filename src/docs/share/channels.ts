import { Linking } from 'react-native';
import { Toast } from '@/framework/Toast';
import { clipboard } from '@/platform/clipboard';
import { platform } from '@/platform/platform';
import { shareText } from '@/platform/shareText';
import type { DocShareInfo } from '@/services/documents/docShare';
import type { GridItem } from '@/ui/lists/KLVGridItem';
import { browserShare, type WebShare } from './browserShare';
import { makeShareTexts, type ShareTexts } from './shareTexts';

type Send = (texts: ShareTexts, fileName: string) => Promise<void> | void;

export interface ShareChannel extends GridItem {
  send: Send;
}

const shareLink: Send = async ({ full }) => {
  try {
    await clipboard.setText(full);
    Toast.success('已复制到剪切板', 1.5);
  } catch {
    Toast.fail('复制失败', 1.5);
  }
};

const shareEmail: Send = async ({ full }, fileName) => {
  const address = `mailto:?subject=${encodeURIComponent(fileName)}&body=${encodeURIComponent(full)}`;
  try {
    await Linking.openURL(address);
  } catch {
    Toast.fail('无法打开邮箱', 1.5);
  }
};

/** The phone asks which app gets the text; without such a question the user pastes it himself. */
const shareMore: Send = async (texts, fileName) => {
  const isTaken = await shareText(texts.title, texts.full).catch(() => false);
  if (!isTaken) await shareLink(texts, fileName);
};

const shareFromPage =
  (share: (content: WebShare) => void): Send =>
  ({ link: url, password: title, title: desc }) =>
    share({ url, title, desc });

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

export const sendShare = ({ send }: ShareChannel, info: DocShareInfo): Promise<void> | void =>
  send(makeShareTexts(info), info.title);
