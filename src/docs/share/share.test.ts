/*
 * Runs the share functions against a fresh test server and looks at the links as a stranger would.
 * Links are made by share, which goes through the same toShareOptions as the app, and are then
 * read back by look or getShareSignedUrl. The last test compares the app's own rule for viewable
 * names with the server's.
 */
import { getShareSignedUrl } from '@/api/documents';
import { requestJSON } from '@/core/http';
import { storage } from '@/core/storage';
import { generateShareToken } from '@/services/documents/docShare';
import { isShown } from '../../../server/objects';
import { freshServer } from '../../../server/testServer';
import { canBeLookedAt, type ShareChoice, toShareOptions, usualChoice } from './shareOptions';
import { makeShareTexts } from './shareTexts';

freshServer('supervisor');

const DOCUMENTS = 3001;
const PICTURE = 4007;
const LETTER = 4008;

/**
 * The given choice is laid over usualChoice, so a test names just what differs from a seven day
 * link with password and download.
 */
const share = (fileId: number, choice: Partial<ShareChoice> = {}) =>
  generateShareToken(DOCUMENTS, fileId, toShareOptions({ ...usualChoice, ...choice }));

/** What the page behind the link learns, of somebody who is not signed in. */
const look = async (token: string, query = '') =>
  (
    await requestJSON(`/tolvex/doc/share/${token}${query}`).catch(({ response }) => ({
      data: response.status,
    }))
  ).data;

it('tells nothing about the file until the password is there', async () => {
  const info = await share(LETTER);
  const texts = makeShareTexts(info);
  // The texts above are made before this line, because makeShareTexts takes the name of the sharer
  // from the stored user.
  storage.saveLoginToken('', '0');
  expect(await look(info.token)).toEqual({ isLocked: true, creatorName: '监理甲' });
  // A missing password still gets the locked answer with the creator's name, while a wrong one,
  // here an empty one, is refused with 403.
  expect(await look(info.token, '?password=')).toBe(403);
  expect(await look(info.token, `?password=${info.password}`)).toMatchObject({
    files: [{ fileId: LETTER, name: '安全责任书.docx', canView: false, canDownload: true }],
  });
  expect(texts.full).toBe(`来自监理甲的分享 - 安全责任书.docx\n提取密码：${info.password}\n${texts.link}`);
});

it('keeps what the user has chosen for a link', async () => {
  const open = await share(PICTURE, { expiry: '永久有效', permissions: [] });
  // Without a password its line is filtered out, which leaves the title line and the link.
  expect(makeShareTexts(open).full.split('\n')).toHaveLength(2);
  expect(await look(open.token)).toMatchObject({ files: [{ canView: true, canDownload: false }] });
  expect((await getShareSignedUrl(open.token, PICTURE)).data.signedURL).toContain('.png');
  // With no permissions the privilege is 'view', and a .docx can't be viewed, so nothing is left
  // that the link would give out.
  const closed = await share(LETTER, { permissions: [] });
  await expect(getShareSignedUrl(closed.token, LETTER)).rejects.toMatchObject({ response: { status: 403 } });
  const { expireTime } = await share(PICTURE, { expiry: '一天过期' });
  // Rounding to whole hours absorbs the moments between making the link and this check: 23.999
  // counts as 24.
  expect(Math.round((expireTime - Date.now()) / 3_600_000)).toBe(24);
});

it.each([
  'a.png',
  'a.JPEG',
  'a.webp',
  'a.mp4',
  'a.pdf',
  'a.txt',
  'a.docx',
  'a.xlsx',
  'a.dwg',
  'a.rvt',
  'a.html',
  'pdf',
])('knows whether the page behind a link shows %s', name => {
  // Both rules must change together. The names cover capital letters, and 'pdf' without a dot,
  // which is no extension.
  expect(canBeLookedAt(name)).toBe(isShown(name));
});
