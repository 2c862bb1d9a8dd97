import { type IconName, toIconName } from './icons';

/** Pictures of menus that name none, by the page that they open. */
const typeMaps: Record<string, IconName | undefined> = {
  EnterpriseHomePage: 'icon_main_main_page',
  InternalMainPage: 'icon_main_internal_plan',
  AnalysisMainPage: 'icon_main_analysis',
  SettingPage: 'icon_main_mine',
  'MyProjectPage#UnderConstruction': 'icon_project_under_construction',
  'MyProjectPage#ConstructionComplete': 'icon_project_construction_complete',
  'MyProjectPage#Joining': 'icon_project_partner',
  BuildNodePage: 'icon_project_build_node',
  InternalNodePage: 'icon_project_internal_node',
  BuildingRetrievalPage: 'icon_project_build_retrieval',
  ManagementReportPage: 'icon_project_management_report',
  WeeklyPage: 'icon_project_weekly',
  GaragePage: 'icon_project_garage',
};

/** The picture of a menu by its file name or by its page. */
export const loadIcon = <Fallback extends IconName | undefined = undefined>(
  key: string | undefined,
  fallback?: Fallback,
): IconName | Fallback => toIconName(key) ?? typeMaps[key ?? ''] ?? (fallback as Fallback);
