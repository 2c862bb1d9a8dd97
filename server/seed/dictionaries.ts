/*
 * Gives each of two tenants its own copy of the coded lists, the material categories and the
 * materials. All three end up in one collection in the same form, an `entityType` with `props`,
 * and are told apart by `entityType`. Only the categories are inserted under fixed ids, because
 * child categories and materials point at them.
 */
import type { DictEntry } from '../dictionaries';
import type { Records } from '../records';
import { PORTAL_TENANT, TENANT } from './people';

/**
 * `more` is spread into `props` beside the code and name, so the entry for masks also carries its
 * unit.
 */
type Item = [code: string, name: string, more?: object];

/**
 * Each key is stored as the `entityType` of its items. Many codes are repeated as literals in
 * other seeds, such as `Domvale_Supply_Mask` in the supply movements and `Structure` on the
 * models. Nothing ties them together, so a code changed here must be changed there too.
 */
const DICTIONARIES: Record<string, Item[]> = {
  DesignPhaseDict: [
    ['Domvale_Phase_Scheme', '方案设计'],
    ['Domvale_Phase_Construction', '施工图设计'],
    ['Domvale_Phase_Deepening', '深化设计'],
  ],
  PartnerCategoryDict: [
    ['Domvale_Partner_Supervision', '监理单位'],
    ['Domvale_Partner_Construction', '施工单位'],
    ['Domvale_Partner_Design', '设计单位'],
    ['Domvale_Partner_Supplier', '供应商'],
  ],
  SpecialtyDict: [
    ['Structure', '结构'],
    ['Architecture', '建筑'],
    ['Mep', '机电'],
  ],
  MeasurementJudgeTypeDict: [
    ['Domvale_Measurement_Judge_Type_Boolean', '是否合格'],
    ['Domvale_Measurement_Judge_Type_Range', '极差'],
    ['Domvale_Measurement_Judge_Type_Extremum', '极值'],
    ['Domvale_Measurement_Judge_Type_Extremum_Max', '最大值'],
    ['Domvale_Measurement_Judge_Type_Extremum_Min', '最小值'],
    ['Domvale_Measurement_Judge_Type_Allowable_Deviation', '允许偏差'],
    ['Domvale_Measurement_Judge_Type_Allowable_Deviation_Design', '设计值允许偏差'],
    ['Domvale_Measurement_Judge_Type_Allowable_Deviation_Design_Avg', '平均值允许偏差'],
  ],
  SafetyLurkingPerilAddressDict: [
    ['Domvale_Safety_Address_Job', '作业区'],
    ['Domvale_Safety_Address_Office', '办公区'],
    ['Domvale_Safety_Address_Living', '生活区'],
    ['Domvale_Safety_Address_Processing', '加工区'],
  ],
  SafetyLurkingPerilTypeDict: [
    ['Domvale_Safety_Type_Safe_Operation', '安全操作'],
    ['Domvale_Safety_Type_Special_Working', '特种作业'],
    ['Domvale_Safety_Type_Support_System', '支撑体系'],
    ['Domvale_Safety_Type_Temporary_Electricity', '临时用电'],
    ['Domvale_Safety_Type_Site_Protection', '现场防护'],
  ],
  RegionDict: [
    ['Domvale_Region_East', '华东区域'],
    ['Domvale_Region_North', '华北区域'],
    ['Domvale_Region_South', '华南区域'],
  ],
  BusinessTypeDict: [
    ['Domvale_Business_Type_House', '住宅'],
    ['Domvale_Business_Type_Office', '写字楼'],
    ['Domvale_Business_Type_Mall', '商业'],
  ],
  ProjectStageDict: [
    ['Domvale_Project_State_Building', '在建'],
    ['Domvale_Project_State_Completion', '竣工'],
    ['Domvale_Project_State_Join', '入伙'],
  ],
  BuildingDeliveryStandardDict: [
    ['Domvale_Delivery_Decorated', '精装修'],
    ['Domvale_Delivery_Rough', '毛坯'],
  ],
  BuildingBusinessTypeDict: [
    ['Domvale_Building_High', '高层住宅'],
    ['Domvale_Building_Villa', '别墅'],
    ['Domvale_Building_Office', '写字楼'],
  ],
  BuildingCompletionStandardDict: [
    ['Domvale_Completion_Filed', '竣工备案'],
    ['Domvale_Completion_Accepted', '竣工验收'],
  ],
  BuildingBaiscTypeDict: [
    ['Domvale_Foundation_Pile', '桩基础'],
    ['Domvale_Foundation_Raft', '筏板基础'],
  ],
  DisinfectionSterilizationAreaDict: [
    ['Domvale_Area_Office', '办公区'],
    ['Domvale_Area_Living', '生活区'],
    ['Domvale_Area_Canteen', '食堂'],
    ['Domvale_Area_Site', '施工区'],
  ],
  TemperatureChecksAreaDict: [
    ['Domvale_Gate_East', '东门'],
    ['Domvale_Gate_West', '西门'],
    ['Domvale_Gate_Living', '生活区入口'],
  ],
  AntiEpidemicSuppliesDict: [
    ['Domvale_Supply_Mask', '口罩', { unit: '个' }],
    ['Domvale_Supply_Disinfectant', '消毒液', { unit: '瓶' }],
    ['Domvale_Supply_Thermometer', '体温枪', { unit: '把' }],
    ['Domvale_Supply_Gloves', '手套', { unit: '双' }],
  ],
};

/**
 * Two levels: 1 and 2 stand at the top and the others name one of them as parent. Ids must not
 * exceed 100, or they would run into the second tenant's, which start at 101.
 */
const categories = [
  { id: 1, category: '材料类型' },
  { id: 2, category: '设备类型' },
  { id: 3, category: '钢材', parentId: 1 },
  { id: 4, category: '混凝土', parentId: 1 },
  { id: 5, category: '起重设备', parentId: 2 },
  { id: 6, category: '暖通设备', parentId: 2 },
];

/**
 * Code, name, model number, specification, unit, name of the top category, and id of the category
 * below it. The rebar row thus says 材料类型 but points at 3, 钢材. `as const` keeps the rows as tuples,
 * so the last item is known to be a number and can be shifted.
 */
const materials = [
  ['GC-001', '螺纹钢', 'HRB400', 'Φ20', '吨', '材料类型', 3],
  ['GC-002', '圆钢', 'HPB300', 'Φ8', '吨', '材料类型', 3],
  ['HN-001', '商品混凝土', 'C30', '泵送', '立方米', '材料类型', 4],
  ['QZ-001', '塔式起重机', 'QTZ80', '臂长60米', '台', '设备类型', 5],
  ['NT-001', '风机盘管', 'FP-68', '卧式暗装', '台', '设备类型', 6],
] as const;

export const seedDictionaries = (records: Records): void => {
  const entries = records.of<DictEntry>('dictionaries');
  // Everything is inserted once per tenant, with equal codes in both; only ids and the references
  // to them differ.
  for (const tenantId of [TENANT, PORTAL_TENANT]) {
    for (const [entityType, items] of Object.entries(DICTIONARIES)) {
      for (const [code, name, more] of items)
        entries.insert({ entityType, props: { code, name, ...more } }, { tenantId });
    }
    // Categories and names refer to one another by id, which is why each tenant has ids of its own.
    const shift = tenantId === TENANT ? 0 : 100;
    for (const { id, category, parentId } of categories) {
      // `parentId &&` leaves the parent of a top category undefined, where adding the shift would
      // give NaN. In the second tenant 钢材 becomes 103 with parent 101.
      const props = { id: id + shift, category, parentId: parentId && parentId + shift };
      // The record and its `props` carry the same id, so references within `props` fit both.
      entries.insert({ id: id + shift, entityType: 'MaterialsFacilityCategory', props }, { tenantId });
    }
    for (const [code, name, modelNum, specification, unit, category, categoryId] of materials) {
      // The category's id moves by the same shift as the category itself: rebar points at 3 in the
      // first tenant and at 103 in the second. The category's name needs no change.
      const props = { code, name, modelNum, specification, unit, category, categoryId: categoryId + shift };
      entries.insert({ entityType: 'MaterialsFacilityDict', props }, { tenantId });
    }
  }
};
