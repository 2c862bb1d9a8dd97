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
    AssessListPage,
    BuildAllNodesPage,
    BuildNodeDetailPage,
    BuildNodePage,
    BuildNodePicturePage,
    DepartmentNodeListPage,
    DevelopmentNodeListPage,
    InternalMainPage,
    InternalNodeDetailPage,
    InternalNodePage,
    ManagementReportPage: ReportFormView,
    NodePicturePage,
    NodeReasonPage,
    ReportFormView,
    SelectWeekPage,
  },
  reducers: assessReducers,
  views: { AssessmentView, ReportFormView },
};
