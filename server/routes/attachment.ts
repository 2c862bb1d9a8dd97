/*
 * Takes a file in two steps and later hands out its address. The first request leaves name, digest
 * and the caller's tenant under a code; the upload brings that code with the bytes, and only then
 * is the attachment kept. The address route finds it by objectId.
 */
import { findAttachment, keepAttachment } from '../attachments';
import { Codes } from '../codes';
import { readUpload, signAddress } from '../objects';
import { refuse } from '../refuse';
import { type Router, requireFields, requireUploadSize } from '../routing';
import { smallPictureOf } from '../smallPictures';

interface OperationCode {
  name: string;
  digest: string;
  tenantId: number;
}

const codes = new Codes<OperationCode>('operationCodes', '操作码无效');

export const attachmentRoutes = ({ get, post }: Router): void => {
  post('/tolvex/attachment/operationCode', ({ records, body, caller }) => {
    requireFields(body, 'name', 'length', 'digest');
    requireUploadSize(body.length);
    const { name, digest } = body;
    return { data: codes.create(records, { name, digest, tenantId: caller.tenantId }) };
  });

  post(
    '/trell/v1/insecure/objects',
    ({ records, query, request }) => {
      const bytes = readUpload(request, 'uploaded_file');
      const code = codes.find(records, query.get('operationCode'));
      // The code is spent before the file is kept, so one code admits one upload. Its tenantId
      // says whose file it is, as this open route uses no caller.
      codes.remove(records, code);
      const { name, digest, tenantId } = code;
      const { objectId, uploadTime, ...file } = keepAttachment(
        records,
        { tenantId },
        { name, digest, bytes },
      );
      return { message: 'success', data: { id: objectId, createTime: uploadTime, ...file } };
    },
    { isOpen: true, admitUpload: (records, query) => codes.open(records, query.get('operationCode')) },
  );

  get('/tolvex/attachment/attachment/url', async ({ records, query, request, scope }) => {
    // A missing objectId is looked up as an empty string.
    const file = findAttachment(records, scope, query.get('objectId') ?? '') ?? refuse(404, '文件不存在');
    // A preview fills the screen and is no small picture.
    const isSmall = query.get('thumbnail') === 'true' && query.get('thumbnailSize') !== 'preview';
    const { object, name } = isSmall ? await smallPictureOf(records, file) : file;
    return { data: signAddress(request, object, name) };
  });
};
