import { randomBytes } from 'node:crypto';
import { findAttachment, keepAttachment } from '../attachments';
import { readUpload, signAddress } from '../objects';
import type { Records, Stored } from '../records';
import { refuse } from '../refuse';
import { type Router, requireFields } from '../routing';
import { smallPictureOf } from '../smallPictures';

interface OperationCode {
  code: string;
  name: string;
  digest: string;
  tenantId: number;
}

const findCode = (records: Records, query: URLSearchParams): Stored<OperationCode> =>
  records.of<OperationCode>('operationCodes').find('code', query.get('operationCode')) ??
  refuse(403, '操作码无效');

export const attachmentRoutes = ({ get, post }: Router): void => {
  post('/tolvex/attachment/operationCode', ({ records, body, caller }) => {
    requireFields(body, 'name', 'length', 'digest');
    const code = randomBytes(16).toString('hex');
    const { name, digest } = body;
    records.of<OperationCode>('operationCodes').insert({ code, name, digest, tenantId: caller.tenantId });
    return { data: code };
  });

  post(
    '/trell/v1/insecure/objects',
    async ({ records, query, request }) => {
      const { bytes } = await readUpload(request, 'uploaded_file');
      // A code serves for one upload.
      const { id, name, digest, tenantId } = findCode(records, query);
      records.of('operationCodes').remove(id);
      const { objectId, uploadTime, ...file } = keepAttachment(
        records,
        { tenantId },
        { name, digest, bytes },
      );
      return { message: 'success', data: { id: objectId, createTime: uploadTime, ...file } };
    },
    { isOpen: true, admitUpload: findCode },
  );

  get('/tolvex/attachment/attachment/url', async ({ records, query, request, scope }) => {
    const file = findAttachment(records, scope, query.get('objectId') ?? '') ?? refuse(404, '文件不存在');
    // A preview fills the screen and is no small picture.
    const isSmall = query.get('thumbnail') === 'true' && query.get('thumbnailSize') !== 'preview';
    const { object, name } = isSmall ? await smallPictureOf(records, file) : file;
    return { data: signAddress(request, object, name) };
  });
};
