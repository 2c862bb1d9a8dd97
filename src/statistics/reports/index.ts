/*
 * Registers the report pages by name, among them the names that storage.pushNext is given in the
 * garage and operation views, so a key has to change together with its callers.
 */
import { AnalysisMainPage } from './AnalysisMainPage';
import { GarageEditPage } from './garage/GarageEditPage';
import { GarageView } from './garage/GarageView';
import { OperationViewChildPage } from './operation/OperationViewChildPage';
import { BuildInfoPage } from './projects/BuildInfoPage';
import { BuildingSelectPage } from './projects/BuildingSelectPage';
import { MyProjectPage } from './projects/MyProjectPage';
import { BuildingRetrievalPage } from './retrieval/BuildingRetrievalPage';
import { BuildingRetrievalResultPage } from './retrieval/BuildingRetrievalResultPage';
import { SelectBuildPage } from './retrieval/SelectBuildPage';
import { ReportPage } from './weekly/ReportPage';
import { WeeklyReportView } from './weekly/WeeklyReportView';

export const reportsPackage = {
  pages: {
    // Each entry is a function, so the component is handed out only when its page is asked for;
    // the module itself is already loaded by the import above.
    AnalysisMainPage: () => AnalysisMainPage,
    BuildInfoPage: () => BuildInfoPage,
    BuildingRetrievalPage: () => BuildingRetrievalPage,
    BuildingRetrievalResultPage: () => BuildingRetrievalResultPage,
    BuildingSelectPage: () => BuildingSelectPage,
    GarageEditPage: () => GarageEditPage,
    // The title is set on GarageView itself, the same class the report tabs use. Every call
    // therefore returns one identical component, not a new one.
    GaragePage: () => Object.assign(GarageView, { navigationOptions: { title: '车库' } }),
    MyProjectPage: () => MyProjectPage,
    OperationViewChildPage: () => OperationViewChildPage,
    ReportPage: () => ReportPage,
    SelectBuildPage: () => SelectBuildPage,
    // As with the garage, WeeklyReportView itself receives the title.
    WeeklyPage: () => Object.assign(WeeklyReportView, { navigationOptions: { title: '周报' } }),
  },
};
