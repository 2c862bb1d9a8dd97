import { storage } from '@/core/storage';
import { buildDocShareUrl, type DocShareInfo } from '@/services/documents/docShare';

export interface ShareTexts {
  fileName: string;
  link: string;
  /** Who shares what. */
  title: string;
  /** Nothing for a link that anybody may open. */
  password: string;
  /** All that the receiver needs. */
  full: string;
}

export const makeShareTexts = ({ title: fileName, token, password }: DocShareInfo): ShareTexts => {
  const userName = storage.loadUserInfo().accountInfo?.name ?? '';
  const link = buildDocShareUrl(token);
  const passwordLine = password && `提取密码：${password}`;
  const lines = [`来自${userName}的分享 - ${fileName}`, passwordLine, link];
  return {
    fileName,
    link,
    title: `${userName}分享了${fileName}`,
    password: passwordLine,
    full: lines.filter(Boolean).join('\n'),
  };
};
