import { Attempt } from '@/forms/Attempt';
import { equipmentDetail, equipmentList } from '@/services/equipmentService';
import { freshServer } from '../../../server/testServer';
import { type Purpose, sendRecord } from './sendRecord';

const server = freshServer('supervisor');
const RECORD = {
  acceptanceCompanyId: 1,
  acceptanceCompanyName: '监理公司甲',
  batchCode: 'P-1',
  facilityCode: 'FJ-7',
  facilityName: '离心风机',
  approachDate: 1_700_000_000_000,
};

const countRecords = async () => (await equipmentList(1001, '', 0, 50)).data.content.length;

it.each<[first: Purpose, then: Purpose, batchCode: string, hasOldContent: boolean]>([
  ['save', 'save', 'P-2', false],
  ['save', 'submit', 'P-2', false],
  ['submit', 'submit', 'P-1', true],
])(
  'makes one record when the answer to "%s" is lost and "%s" follows',
  async (first, then, batch, hasOldContent) => {
    const before = await countRecords();
    const attempt = new Attempt();
    const path = '/quality/1001/facilityAcceptance';
    await server.control('faults', { method: 'POST', path, afterStore: true, status: 502, times: 1 });
    await expect(sendRecord(RECORD, first, attempt)).rejects.toMatchObject({ response: { status: 502 } });
    const sent = await sendRecord({ ...RECORD, batchCode: 'P-2' }, then, attempt);
    expect(sent.hasOldContent).toBe(hasOldContent);
    expect(await countRecords()).toBe(before + 1);
    const { data } = await equipmentDetail(1001, sent.record.id ?? '');
    expect(data).toMatchObject({ batchCode: batch, committed: then === 'submit' });
  },
);
