/*
 * Writes the safety side of the first data: a catalogue of hazards for each tenant and sample
 * bills that refer to it. Both are made from the one HAZARDS table, the catalogue by walking
 * through it and the bills by picking entries by index through hazard, so names and types agree
 * between them. The bills then go to seedBills together with the SAFETY kind.
 */
import { SAFETY } from '../bills/BillKind';
import type { Records } from '../records';
import type { LurkingPerilItem } from '../routes/safety';
import { type SampleBill, seedBills } from './bills';
import { PORTAL_TENANT, TENANT } from './people';

/**
 * The bills pick entries by position, so new hazards belong at the end; one put in between would
 * change what the later bills are about.
 */
const HAZARDS: [name: string, typeCode: string, type: string, detail: string][] = [
  [
    '临边未设防护栏杆',
    'Site_Protection',
    '现场防护',
    '基坑、楼层、屋面临边应设 1.2 m 高防护栏杆并挂密目安全网。',
  ],
  ['洞口未覆盖', 'Site_Protection', '现场防护', '短边 25 cm 以上的洞口应加盖并固定，盖板上有警示标志。'],
  ['未系安全带', 'Safe_Operation', '安全操作', '在坠落高度 2 m 以上作业必须系安全带，高挂低用。'],
  ['配电箱未上锁', 'Temporary_Electricity', '临时用电', '配电箱应有门有锁，专人负责，一机一闸一漏一箱。'],
  ['支撑架缺扫地杆', 'Support_System', '支撑体系', '立杆底部应设纵横向扫地杆，距底座不大于 200 mm。'],
  ['塔吊司机无证上岗', 'Special_Working', '特种作业', '特种作业人员必须持有效证件上岗。'],
];

/**
 * Builds the hazard fields of a bill. hazard(2) names item 3, 未系安全带, with the type code
 * Domvale_Safety_Type_Safe_Operation. The item id is index + 1, which matches the catalogue that
 * starts at 1, the first tenant's. An index outside the table throws when it is taken apart.
 */
const hazard = (index: number) => {
  const [name, typeCode, type] = HAZARDS[index];
  return {
    lurkingPerilItems: [{ id: index + 1, name }],
    lurkingPerilTypeCode: `Domvale_Safety_Type_${typeCode}`,
    lurkingPerilTypeName: type,
    addressCode: 'Domvale_Safety_Address_Job',
    addressName: '作业区',
    flawLevel: 'GENERAL',
  };
};

/**
 * A flawLevel written after the spread replaces the GENERAL of hazard: MAJOR or LARGER for graver
 * findings, null for acceptance and practice, which report no flaw.
 */
const bills: SampleBill[] = [
  {
    type: 'inspection',
    state: 'unreviewed',
    description: '四层楼板东侧临边没有防护栏杆。',
    photo: '临边防护',
    age: 2,
    fields: { ...hazard(0), flawLevel: 'MAJOR' },
  },
  {
    type: 'inspection',
    state: 'unrectified',
    description: '外架作业人员未系安全带。',
    photo: '临边防护',
    age: 0,
    fields: hazard(2),
  },
  {
    type: 'inspection',
    state: 'staged',
    description: '电梯井口盖板松动。',
    photo: '临边防护',
    age: 0,
    fields: hazard(1),
  },
  {
    type: 'inspection',
    state: 'unrectified',
    description: '二级配电箱未上锁，箱门敞开。',
    photo: '钢筋',
    age: 8,
    daysLeft: -3,
    fields: hazard(3),
  },
  {
    type: 'inspection',
    state: 'reviewed',
    description: '高支模架体缺少扫地杆。',
    photo: '钢筋',
    age: 11,
    fields: { ...hazard(4), flawLevel: 'LARGER' },
  },
  {
    type: 'acceptance',
    state: 'accepted',
    description: '悬挑脚手架搭设验收合格。',
    photo: '临边防护',
    age: 6,
    fields: { ...hazard(4), flawLevel: null },
  },
  {
    type: 'practice',
    state: 'reviewed',
    description: '楼层临边防护定型化，整齐牢固。',
    photo: '临边防护',
    age: 3,
    fields: { ...hazard(0), flawLevel: null },
  },
  {
    type: 'inspection',
    state: 'unrectified',
    description: '塔吊信号工证件过期。',
    photo: '临边防护',
    age: 1,
    byOwner: true,
    fields: hazard(5),
  },
  {
    type: 'inspection',
    state: 'unrectified',
    description: '基坑北侧临边防护缺失约 5 米。',
    photo: '临边防护',
    age: 2,
    isInSecondProject: true,
    fields: hazard(0),
  },
];

const seedCatalogue = (records: Records, tenantId: number, firstId: number) => {
  // The empty place skips the type code, since a catalogue item keeps only the readable type.
  for (const [index, [name, , type, detail]] of HAZARDS.entries()) {
    // Numbered by position, not by id: the first hazard is AQ-001 in both tenants, though its id
    // is 1 in one and 101 in the other.
    const code = `AQ-${String(index + 1).padStart(3, '0')}`;
    records
      .of<LurkingPerilItem>('lurkingPerilItems')
      .insert({ id: firstId + index, code, name, type, detail }, { tenantId });
  }
};

export const seedSafety = (records: Records): void => {
  seedCatalogue(records, TENANT, 1);
  seedCatalogue(records, PORTAL_TENANT, 101);
  seedBills(records, SAFETY, bills);
};
