/*
 * Gathers the pages, views and reducers of these statistics in one package object. Pages and views
 * stand under text keys, each as a function that returns the component, so a reader of the package
 * has to call the entry to get it. The imports above are static, so the functions put off only the
 * lookup and not the loading of the modules.
 */
import { AssessListPage } from './assessment/AssessListPage';
import { AssessmentView } from './assessment/AssessmentView';
import { assessReducers } from './assessment/assessState';
import { DepartmentNodeListPage, DevelopmentNodeListPage } from './assessment/nodeListPages';
import { BuildAllNodesPage } from './building/BuildAllNodesPage';
import { BuildNodeDetailPage } from './building/BuildNodeDetailPage';
import { BuildNodePage } from './building/BuildNodePage';
import { BuildNodePicturePage } from './building/BuildNodePicturePage';
import { InternalMainPage } from './internal/InternalMainPage';
import { InternalNodeDetailPage } from './internal/InternalNodeDetailPage';
import { InternalNodePage } from './internal/InternalNodePage';
import { NodePicturePage } from './internal/NodePicturePage';
import { NodeReasonPage } from './internal/NodeReasonPage';
import { ReportFormView } from './internal/ReportFormView';
import { SelectWeekPage } from './period/SelectWeekPage';

export const enterprisePackage = {
  pages: {
    AssessListPage: () => AssessListPage,
    BuildAllNodesPage: () => BuildAllNodesPage,
    BuildNodeDetailPage: () => BuildNodeDetailPage,
    BuildNodePage: () => BuildNodePage,
    BuildNodePicturePage: () => BuildNodePicturePage,
    DepartmentNodeListPage: () => DepartmentNodeListPage,
    DevelopmentNodeListPage: () => DevelopmentNodeListPage,
    InternalMainPage: () => InternalMainPage,
    // InternalNodePage opens this page by its key, as it does NodePicturePage and NodeReasonPage;
    // a key renamed here has to be renamed there too.
    InternalNodeDetailPage: () => InternalNodeDetailPage,
    InternalNodePage: () => InternalNodePage,
    // A second key for the component that also stands below as ReportFormView, and once more among
    // the views.
    ManagementReportPage: () => ReportFormView,
    NodePicturePage: () => NodePicturePage,
    NodeReasonPage: () => NodeReasonPage,
    ReportFormView: () => ReportFormView,
    SelectWeekPage: () => SelectWeekPage,
  },
  reducers: assessReducers,
  views: { AssessmentView: () => AssessmentView, ReportFormView: () => ReportFormView },
};
