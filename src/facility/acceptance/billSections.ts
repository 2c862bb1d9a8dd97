/*
 * Turns a bill and the steps taken on it into titled sections of rows. listSections walks the
 * SECTIONS table, passes over steps that the bill doesn't have, and gives each record to its row
 * builder together with the whole bill, for builders that need a fact from another step. Some
 * builders are exported, so that a part of a bill can be shown by itself. Missing text becomes an
 * empty string rather than the word null or undefined.
 */
import type { AttachmentFile } from '@/api/attachment';
import type {
  FacilityAcceptanceInfo,
  FacilityBill,
  FacilityTest,
  FacilityTestReport,
  OwnerConfirmation,
  SupervisorConfirmation,
} from '@/api/facility';
import type { InfoRow } from '@/bills/detail/DetailKind';
import { formatShortDay } from '@/framework/formatTime';
import { BimFileEntry } from '@/services/BimFileEntry';

/** Photos under their caption, or a label with its value. */
export type SectionRow = InfoRow | { caption: string; files?: AttachmentFile[] | null };

/** What one party has added to a bill. */
interface BillSection {
  /**
   * The field from which the section was made. SECTIONS names each field once, so the keys are
   * unique within a list.
   */
  key: keyof FacilityAcceptanceInfo;
  title: string;
  rows: SectionRow[];
}

/**
 * Joins the parts that aren't empty: 'A' and 'B' give 'A_B', while 'A' alone stays 'A' without an
 * underscore. The default covers a call with undefined, but null would throw.
 */
export const getSpecificationStr = ({ specification, modelNum }: Partial<FacilityBill> = {}): string =>
  [specification, modelNum].filter(Boolean).join('_');

const toDay = (time?: number | string) => formatShortDay(time);
/**
 * Only null and undefined turn into an empty string, so a value of 0 still shows as '0'.
 */
const row = (label: string, value?: string | number): InfoRow => ({ label, value: String(value ?? '') });

/**
 * The trim removes the space that a missing part leaves: a quantity of 5 without a unit gives '5',
 * and with both missing the result is empty.
 */
const toAmount = ({ quantity, unit }: Partial<FacilityBill>): string =>
  `${quantity ?? ''} ${unit ?? ''}`.trim();

/**
 * The row can be opened only if the element has a name; otherwise onOpen is undefined. The name is
 * just for display, as the model is found by elementId and strovaFileId.
 */
const elementRow = ({ elementName, elementId, strovaFileId }: FacilityBill): InfoRow => ({
  ...row('关联模型：', elementName),
  onOpen: elementName ? () => BimFileEntry.showModelFromDetail(null, { elementId, strovaFileId }) : undefined,
});

const applicationRows = (bill: FacilityBill): SectionRow[] => [
  row('标段：', bill.segmentName),
  row('材设名称：', bill.facilityName),
  row('规格型号：', getSpecificationStr(bill)),
  row('进场数量：', toAmount(bill)),
  row('进场时间：', toDay(bill.approachDate)),
  { caption: '进场材料及运输车辆照片信息', files: bill.files },
  row('补充说明：', bill.description),
  row('使用部位：', bill.position),
  elementRow(bill),
  row('品牌：', bill.brand),
  row('厂家：', bill.manufacturer),
  row('供应商：', bill.supplier),
  row('接收单位：', bill.acceptanceCompanyName),
  row('接收人：', bill.acceptanceUserName),
  row('监理：', bill.supervisorUserName),
  row('建设方验收人：', bill.ownerUserName),
  row('抄送：', (bill.notificationUsers ?? []).map(({ userName }) => userName).join(' ')),
];

/**
 * Whether a test was asked for is read from sendUserId and not from a flag. An empty id, which
 * sendAcceptance sends when no test is needed, gives 否 and leaves out the row of the sender.
 */
export const supervisorRows = (confirmation: SupervisorConfirmation): SectionRow[] => {
  const { certificationFiles, sceneFiles, description, sendUserId, sendUserName } = confirmation;
  return [
    { caption: '材料出厂证明', files: certificationFiles },
    { caption: '现场验收情况', files: sceneFiles },
    row('验收描述：', description),
    row('是否送检：', sendUserId ? '是' : '否'),
    ...(sendUserId ? [row('送检人：', sendUserName)] : []),
  ];
};

const ownerRows = ({ files, description }: OwnerConfirmation): SectionRow[] => [
  { caption: '现场验收情况', files },
  row('验收描述：', description),
];

/** A form leaves out what is not known; the bill itself shows every row. */
const rowIf = (label: string, value?: string | number): InfoRow[] => (value ? [row(label, value)] : []);

/**
 * Gives one or two rows: the name stays even if it is blank, the specification goes if both its
 * parts are empty.
 */
export const materialRows = (bill: FacilityBill): InfoRow[] => [
  row('材设名称：', bill.facilityName),
  ...rowIf('规格型号：', getSpecificationStr(bill)),
];

/**
 * testRows takes these rows apart by position, the amount first and the day second, so their order
 * has to stay. A quantity of 3 shows as '3组'; zero or nothing shows as blank.
 */
export const sampleRows = ({ quantity, sendDate }: FacilityTest): InfoRow[] => [
  row('送检数量：', quantity ? `${quantity}组` : ''),
  row('送检时间：', toDay(sendDate)),
];

/** What who accepts a delivery has to know of it. */
export const deliveryRows = (bill: FacilityBill): SectionRow[] => [
  row('标段：', bill.segmentName),
  ...materialRows(bill),
  ...(Number(bill.quantity) === 0 ? [] : [row('进场数量：', toAmount(bill))]),
  ...rowIf('供应商：', bill.supplier),
  row('进场时间：', toDay(bill.approachDate)),
  row('接收单位：', bill.acceptanceCompanyName),
  row('接收人：', bill.acceptanceUserName),
  ...(bill.files?.length ? [{ caption: '进场材料及运输车辆照片信息', files: bill.files }] : []),
  ...rowIf('补充说明：', bill.description),
];

/**
 * Gathers facts from three records: the material comes from the application, the sender from the
 * supervisor's step, and the rest from the test itself. The same builder serves the first test and
 * the retest. If the supervisor's step is absent, the sender is blank.
 */
const testRows = (test: FacilityTest, info: FacilityAcceptanceInfo): SectionRow[] => {
  const [amount, day] = sampleRows(test);
  return [
    row('材料名称：', info.acceptanceInfo.facilityName),
    row('规格型号：', getSpecificationStr(info.acceptanceInfo)),
    amount,
    { caption: '送检照片', files: test.files },
    day,
    row('送检人：', info.supervisorConfirmInfo?.sendUserName),
  ];
};

const reportRows = ({ files }: FacilityTestReport): SectionRow[] => [{ caption: '送检报告', files }];

/**
 * With never as the type of the part, builders for different records fit into one table. The price
 * is the cast in listSections: the compiler doesn't check that a key stands beside the right
 * builder, so take care when adding an entry.
 */
type ToRows = (part: never, info: FacilityAcceptanceInfo) => SectionRow[];

/** From the last step that a bill can have to its application. */
const SECTIONS: [BillSection['key'], title: string, toRows: ToRows][] = [
  ['retestReportInfo', '报告结果', reportRows],
  ['retestInfo', '取样复检', testRows],
  ['testReportInfo', '报告结果', reportRows],
  ['testInfo', '取样送检', testRows],
  ['ownerConfirmInfo', '进场验收确认', ownerRows],
  ['supervisorConfirmInfo', '进场验收', supervisorRows],
  ['acceptanceInfo', '材设申请', applicationRows],
];

/** What has been recorded, the newest step first. */
export const listSections = (info: FacilityAcceptanceInfo): BillSection[] =>
  SECTIONS.filter(([key]) => info[key]).map(([key, title, toRows]) => ({
    key,
    title,
    rows: toRows(info[key] as never, info),
  }));
