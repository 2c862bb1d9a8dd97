import { randomBytes } from 'node:crypto';
import { findAttachment, keepAttachment } from '../attachments';
import { readUpload, signAddress } from '../objects';
import type { Records, Stored } from '../records';
import { refuse } from '../refuse';
import { type Router, requireFields } from '../routing';

interface OperationCode {
  code: string;
  name: string;
  digest: string;
  tenantId: number;
}

/** A code serves for one upload. */
const takeCode = (records: Records, code: string | null): Stored<OperationCode> => {
  const codes = records.of<OperationCode>('operationCodes');
  const known = codes.list().find(entry => entry.code === code) ?? refuse(403, '操作码无效');
  codes.remove(known.id);
  return known;
};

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
      const { name, digest, tenantId } = takeCode(records, query.get('operationCode'));
      const { objectId, uploadTime, ...file } = keepAttachment(
        records,
        { tenantId },
        { name, digest, bytes },
      );
      return { message: 'success', data: { id: objectId, createTime: uploadTime, ...file } };
    },
    { isOpen: true },
  );

  get('/tolvex/attachment/attachment/url', ({ records, query, request, scope }) => {
    const file = findAttachment(records, scope, query.get('objectId') ?? '') ?? refuse(404, '文件不存在');
    return { data: signAddress(request, file.object, file.name) };
  });
};
