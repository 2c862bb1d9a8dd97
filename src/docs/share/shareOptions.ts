import type { ShareOptions } from '@/api/documents';
import { serverNow } from '@/core/serverFacts';

const DAY_MS = 24 * 60 * 60 * 1000;
/** The last day that dates can name. */
const FOR_EVER = Date.UTC(9999, 11, 31);

export const EXPIRIES = ['一天过期', '七天过期', '永久有效'] as const;
export const PERMISSIONS = ['加密', '允许下载'] as const;

/** What the page behind a link shows. Anything else could only be downloaded. */
export const canBeLookedAt = (name: string): boolean => /\.(png|jpe?g|gif|webp|mp4|pdf|txt)$/i.test(name);

export interface ShareChoice {
  expiry: (typeof EXPIRIES)[number];
  permissions: (typeof PERMISSIONS)[number][];
}

/** As the server makes a link that nothing else is said about. */
export const usualChoice: ShareChoice = { expiry: '七天过期', permissions: [...PERMISSIONS] };

export const toShareOptions = ({ expiry, permissions }: ShareChoice, now = serverNow()): ShareOptions => ({
  encrypt: permissions.includes('加密'),
  expireTime: { 一天过期: now + DAY_MS, 七天过期: undefined, 永久有效: FOR_EVER }[expiry],
  privilege: permissions.includes('允许下载') ? undefined : 'view',
});
