/*
 * Writes the modules that rights are granted on and the menu trees of the two portals. The menus
 * are written as nested objects that refer to modules by code. Before storing, each tree is pruned
 * to what the app has pages for, and then it is flattened into records that point to their parent.
 * Both tenants get the modules and the project portal, but only the portal tenant gets the
 * enterprise portal as well.
 */
import type { Records } from '../records';
import { PORTAL_TENANT, TENANT } from './people';

/**
 * Menus refer to a module by its code, so a changed code has to be changed in both places.
 */
export interface AppModule {
  code: string;
  name: string;
  /** What rights can be granted on in the module; who has none of them does not see it. */
  targets: string[];
  /**
   * Settings that depend on the module, such as a base URL and type for documents, or the project
   * state for the lists of projects.
   */
  extData?: object;
  tags?: string[];
}

/**
 * A node of a menu tree, from the portal itself down to a single tile. Type and path both name
 * what is to be shown; the groups inside a page have neither.
 */
interface Menu {
  name: string;
  type?: string;
  path?: string;
  icon?: string;
  /**
   * Not the same as moduleCode: prune ignores it, and the integrated model's entry has one that
   * differs from its module's.
   */
  code?: string;
  /**
   * Decides whether an entry without children is kept. Without it the entry stays, as the search
   * tile does.
   */
  moduleCode?: string;
  ignoreAuth?: boolean;
  /**
   * Exists only while the tree is being built; in the store, children point to their parent
   * instead.
   */
  inside?: Menu[];
}

/** The modules whose pages the app has: a tile must never lead nowhere. */
const BUILT = [
  'Integration_Quality_Manage',
  'Integration_Safety_Manage',
  'Integration_Measurement_Manage',
  'Document',
  'Construction_Model',
  'Construction_Model_View',
  'Construction_Drawing',
  'Integration_InspectionForm_Manage',
  'Integration_Quality_Facility',
  'Integration_Dashboard',
  'AntiEpidemic_TemperatureCheck',
  'AntiEpidemic_DisinfectionSterilization',
  'AntiEpidemic_Supplies',
  'AntiEpidemic_Visitor',
  'Project_UnderConstruction',
  'Project_ConstructionComplete',
  'Project_Joining',
  'Project_Internal_Node',
  'Project_Build_Node',
  'Plan_Assessment',
  'Management_Report',
  'Building_Retrieval',
  'Weekly_Report',
  'Garage_Report',
];

/**
 * Turns a short key into the full code: Document becomes Domvale_Document_For_Mobile. The tables
 * here use short keys, whereas menus and modules hold full codes.
 */
const moduleCode = (key: string) => `Domvale_${key}_For_Mobile`;
/**
 * Expects a full code; a short key would match nothing.
 */
const isBuilt = (code = '') => BUILT.some(key => moduleCode(key) === code);

/**
 * Targets are written without their prefix, which modules adds. Several modules may share one
 * target: Project_Internal_Node stands behind the internal nodes, the management report, the plan
 * assessment and the weekly report, so a right on it opens all four. The names are also used for
 * the tiles.
 */
const MODULES: [key: string, name: string, targets: string[], more?: Pick<AppModule, 'extData' | 'tags'>][] =
  [
    [
      'Integration_Quality_Manage',
      '质量检查',
      ['Check', 'Accept', 'Practice', 'Risk', 'Rectification'].map(name => `Integration_Quality_${name}`),
    ],
    [
      'Integration_Safety_Manage',
      '安全隐患',
      ['Check', 'Accept', 'Practice', 'Review', 'Rectification'].map(name => `Integration_Safety_${name}`),
    ],
    [
      'Integration_Measurement_Manage',
      '实测实量',
      ['Check', 'Review', 'Rectification', 'Qualify'].map(name => `Integration_Measurement_${name}`),
    ],
    ['Integration_InspectionForm_Manage', '停止点见证点', ['Integration_InspectionForm_Check']],
    ['Integration_Quality_Facility', '材设进场', ['Integration_Quality_Facility']],
    ['Integration_Dashboard', '看版', ['Integration_Dashboard']],
    ['Document', '文档中心', ['Document'], { extData: { baseUrl: '/doc', type: 'DOCUMENT' } }],
    [
      'Construction_Model',
      '设计模型',
      ['Model_Document'],
      {
        extData: { baseUrl: '/model', type: 'MODEL' },
        tags: ['Domvale_Phase_Construction', 'MODEL_FOR_MOBILE'],
      },
    ],
    [
      'Construction_Model_View',
      '集成模型',
      ['Model_Document'],
      { extData: { baseUrl: '/model', type: 'MODEL' } },
    ],
    [
      'Construction_Drawing',
      '设计图纸',
      ['Model_Drawing'],
      {
        extData: { baseUrl: '/drawing', type: 'DRAWING' },
        tags: ['Domvale_Phase_Construction', 'DRAWING_FOR_MOBILE'],
      },
    ],
    ['AntiEpidemic_TemperatureCheck', '体温检测', ['AntiEpidemic_TemperatureCheck']],
    ['AntiEpidemic_DisinfectionSterilization', '防疫消杀', ['AntiEpidemic_DisinfectionSterilization']],
    [
      'AntiEpidemic_Supplies',
      '防疫物资',
      ['AntiEpidemic_Supplies_InStock', 'AntiEpidemic_Supplies_OutStock'],
    ],
    ['AntiEpidemic_Visitor', '外来登记', ['AntiEpidemic_Visitor_Person', 'AntiEpidemic_Visitor_Vehicle']],
    ['Project_UnderConstruction', '在建项目', ['Project_List'], { extData: { state: 'UnderConstruction' } }],
    [
      'Project_ConstructionComplete',
      '竣工项目',
      ['Project_List'],
      { extData: { state: 'ConstructionComplete' } },
    ],
    ['Project_Joining', '合作项目', ['Project_List'], { extData: { state: 'Joining' } }],
    ['Project_Internal_Node', '内控节点', ['Project_Internal_Node']],
    ['Project_Build_Node', '楼栋节点', ['Project_Build_Node']],
    ['Building_Retrieval', '楼栋检索', ['Project_List']],
    ['Management_Report', '管理报表', ['Project_Internal_Node']],
    ['Plan_Assessment', '计划考核', ['Project_Internal_Node']],
    ['Weekly_Report', '周报', ['Project_Internal_Node']],
    ['Garage_Report', '车库', ['Project_Build_Node']],
  ];

/**
 * A function, so that each tenant's records start from new objects; extData and tags are still the
 * ones in MODULES. The last two modules are written out because they do not fit the table: the
 * dictionary's code has no mobile ending, and the shortcut has no targets and lists other modules.
 * That list is filtered by BUILT, so the create button does not offer a module without pages.
 */
const modules = (): AppModule[] => [
  ...MODULES.map(([key, name, targets, more]) => ({
    code: moduleCode(key),
    name,
    targets: targets.map(target => `Domvale_${target}`),
    ...more,
  })),
  { code: 'Domvale_Materials_Facility_Dict', name: '材设字典', targets: ['Domvale_Materials_Facility_Dict'] },
  {
    // Its rights are loaded with the home page, whose create button depends on them.
    code: 'Domvale_Shortcut_For_Mobile',
    name: '快捷创建',
    targets: [],
    extData: {
      refModules: [
        'Integration_Quality_Manage',
        'Integration_Safety_Manage',
        'Integration_Measurement_Manage',
        'Integration_Quality_Facility',
      ]
        .map(moduleCode)
        .filter(isBuilt),
    },
  },
];

/** A tile of the home page. Its menu code hides it in offline mode if the app knows it as online-only. */
const tile = (key: string, path: string, icon: string, code = moduleCode(key)): Menu => ({
  name: MODULES.find(([known]) => known === key)?.[1] ?? key,
  path,
  icon: `${icon}.png`,
  code,
  moduleCode: moduleCode(key),
});

/**
 * A module may have more than one tile. The second one spreads the tile and then sets a name of
 * its own, which has to come after the spread to win: the facility module has one tile for its
 * list and one for its records. Entries written without tile must give the icon with its ending,
 * which tile would add.
 */
const projectMenus: Menu = {
  name: '项目门户',
  inside: [
    {
      name: '首页',
      type: 'MainPage',
      inside: [
        {
          name: '现场管理',
          inside: [
            tile('Integration_Quality_Manage', 'QualityModulePage', 'icon_main_bottom_quality'),
            tile('Integration_Safety_Manage', 'SafetyModulePage', 'icon_main_bottom_security'),
            tile('Integration_Measurement_Manage', 'MeasurementModulePage', 'icon_main_bottom_measure'),
            tile('Integration_InspectionForm_Manage', 'InspectionFormModulePage', 'icon_inspection_form'),
            tile('Integration_Quality_Facility', 'EquipmentListPage', 'icon_main_bottom_equipment'),
            {
              ...tile(
                'Integration_Quality_Facility',
                'EquipmentModulePage',
                'icon_main_bottom_equipment_record',
              ),
              name: '材设记录',
            },
            tile('Integration_Dashboard', 'StatisticsContainer', 'icon_main_bottom_statistics'),
            {
              ...tile('Integration_Dashboard', 'DesignStatisticsBoard', 'icon_doc_design'),
              name: '设计看板',
            },
            { name: '综合搜索', path: 'SearchPage', icon: 'icon_main_top_search.png' },
          ],
        },
        {
          name: '资料',
          inside: [
            tile('Document', 'DocProjectMainPage', 'icon_main_bottom_document'),
            {
              name: '设计文档',
              path: 'DocCarouselMainPage',
              icon: 'icon_doc_design.png',
              inside: [
                {
                  name: '施工图设计',
                  icon: 'icon_doc_construction_design_card.png',
                  inside: [
                    { name: '模型', type: 'DocVersionView', moduleCode: moduleCode('Construction_Model') },
                    { name: '图纸', type: 'DocVersionView', moduleCode: moduleCode('Construction_Drawing') },
                    {
                      name: '集成模型',
                      type: 'DocIntegrationVersionView',
                      code: 'construction_model_view_For_Mobile',
                      moduleCode: moduleCode('Construction_Model_View'),
                    },
                  ],
                },
              ],
            },
          ],
        },
        {
          name: '防疫',
          inside: [
            tile(
              'AntiEpidemic_TemperatureCheck',
              'TemperatureListPage',
              'icon_main_antiepidemic_temperature',
            ),
            tile(
              'AntiEpidemic_DisinfectionSterilization',
              'DisinfectionSterilizationListPage',
              'icon_main_antiepidemic_ds',
            ),
            tile('AntiEpidemic_Supplies', 'SuppliesListPage', 'icon_main_antiepidemic_supplies'),
            {
              ...tile('AntiEpidemic_Supplies', 'SuppliesDetailPage', 'icon_main_antiepidemic_stock'),
              name: '物资库存',
            },
            tile('AntiEpidemic_Visitor', 'VisitorMainPage', 'icon_main_antiepidemic_visitor'),
          ],
        },
      ],
    },
    { name: '快捷创建', type: 'Shortcut', moduleCode: 'Domvale_Shortcut_For_Mobile', ignoreAuth: false },
    { name: '我的', type: 'MyPage' },
  ],
};

/**
 * The three project tiles open the same page, and the part after the # is the state that their
 * module has in extData, so the two must agree. The analysis entry has no children and depends on
 * the weekly report's module, so it would go if that were not built.
 */
const enterpriseMenus: Menu = {
  name: '企业门户',
  inside: [
    {
      name: '首页',
      type: 'EnterpriseMainPage',
      inside: [
        {
          name: '我的项目',
          type: 'MyProjectSectionView',
          inside: [
            tile(
              'Project_UnderConstruction',
              'MyProjectPage#UnderConstruction',
              'icon_project_under_construction',
            ),
            tile(
              'Project_ConstructionComplete',
              'MyProjectPage#ConstructionComplete',
              'icon_project_construction_complete',
            ),
            tile('Project_Joining', 'MyProjectPage#Joining', 'icon_project_partner'),
          ],
        },
        {
          name: '计划跟踪',
          type: 'PlanTrackingSectionView',
          inside: [
            tile('Project_Build_Node', 'BuildNodePage', 'icon_project_build_node'),
            tile('Project_Internal_Node', 'InternalNodePage', 'icon_project_internal_node'),
          ],
        },
        {
          name: '常用应用',
          type: 'CommonApplicationSectionView',
          inside: [
            { name: '项目列表', path: 'ProjectsPage', icon: 'icon_main_bottom_project.png' },
            tile('Building_Retrieval', 'BuildingRetrievalPage', 'icon_project_build_retrieval'),
            tile('Management_Report', 'ManagementReportPage', 'icon_project_management_report'),
            tile('Weekly_Report', 'WeeklyPage', 'icon_project_weekly'),
            tile('Garage_Report', 'GaragePage', 'icon_project_garage'),
          ],
        },
      ],
    },
    {
      name: '内控计划',
      type: 'InternalMainPage',
      icon: 'icon_main_internal_plan.png',
      inside: [
        { name: '计划考核', type: 'AssessmentView', moduleCode: moduleCode('Plan_Assessment') },
        { name: '管理报表', type: 'ReportFormView', moduleCode: moduleCode('Management_Report') },
      ],
    },
    {
      name: '分析',
      type: 'AnalysisMainPage',
      icon: 'icon_main_analysis.png',
      moduleCode: moduleCode('Weekly_Report'),
    },
    { name: '我的', type: 'SettingPage', icon: 'icon_main_mine.png' },
  ],
};

/** Leaves out what is not built, and the groups that this empties. */
const prune = (menu: Menu): Menu[] => {
  // Children come first, so that a group emptied further down is gone before its parent is judged.
  // The result is a list of one or none, which lets flatMap drop an entry without leaving a gap.
  const inside = menu.inside?.flatMap(prune);
  // A group is judged by its children alone; its own moduleCode is not looked at. If the four
  // epidemic modules were taken out of BUILT, their five tiles would go and the group with them.
  // The copy leaves the constant trees as they are, which matters because the project tree is
  // pruned once for each tenant.
  if (inside) return inside.length > 0 ? [{ ...menu, inside }] : [];
  // The shortcut's module is not listed in BUILT, so its entry is let through by type. Its own
  // list of modules is filtered elsewhere.
  const isNeeded = !menu.moduleCode || menu.type === 'Shortcut' || isBuilt(menu.moduleCode);
  return isNeeded ? [menu] : [];
};

/**
 * Stores a menu and then everything below it, depth first and in the order written. The portal
 * type is repeated on every record, so a record can be assigned to its portal without walking up
 * the tree.
 */
const insertTree = (
  records: Records,
  tenantId: number,
  portalType: string,
  { inside = [], ...menu }: Menu,
  parentId?: number,
) => {
  // The parent goes in first because its children need the id that the insert returns. Taking
  // inside out beforehand keeps the nested children from being stored a second time within the
  // parent. The portal's own record has no parentId.
  const { id } = records.of('menus').insert({ ...menu, parentId, portalType }, { tenantId });
  for (const child of inside) insertTree(records, tenantId, portalType, child, id);
};

export const seedMenus = (records: Records): void => {
  for (const tenantId of [TENANT, PORTAL_TENANT]) {
    for (const module of modules()) records.of<AppModule>('modules').insert(module, { tenantId });
    // Prune returns a list even for the root, hence the loop: a portal with nothing left would add
    // no records.
    for (const menu of prune(projectMenus)) insertTree(records, tenantId, 'project', menu);
  }
  for (const menu of prune(enterpriseMenus)) insertTree(records, PORTAL_TENANT, 'enterprise', menu);
};
