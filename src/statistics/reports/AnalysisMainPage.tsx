/*
 * Offers three report views as tabs and passes the caller's ref and navigation on to
 * HeaderTabsPage.
 */
import { HeaderTabsPage, type PortalTabProps } from '../HeaderTabsPage';
import { GarageView } from './garage/GarageView';
import { OperationView } from './operation/OperationView';
import { WeeklyReportView } from './weekly/WeeklyReportView';

/**
 * It stands outside the component, so each render passes the same array.
 */
const TABS = [
  { title: '周报', View: WeeklyReportView },
  { title: '车库', View: GarageView },
  { title: '运营统计', View: OperationView },
];

/** The reports of the enterprise portal. */
const AnalysisMain = ({ navigation, ref }: PortalTabProps) => (
  <HeaderTabsPage ref={ref} navigation={navigation} tabs={TABS} />
);

/**
 * Object.assign returns AnalysisMain itself with the options set on it, not a wrapper.
 */
export const AnalysisMainPage = Object.assign(AnalysisMain, { navigationOptions: { title: '' } });
