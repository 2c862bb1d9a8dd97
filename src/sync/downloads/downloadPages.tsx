/*
 * Builds two pages for each download feature, one for its conditions and one for its records, and
 * merges them with the fixed offline download page into one map from page name to component.
 */
import type { Navigation } from '@/core/Navigation';
import type { Page } from '@/core/storage';
import { ConditionView } from './ConditionView';
import { DOWNLOAD_FEATURES, type DownloadFeature } from './DownloadFeature';
import { OfflineDownloadPage } from './OfflineDownloadPage';
import { RecordView } from './RecordView';

interface PageProps {
  navigation: Navigation;
}

/**
 * The feature is bound by closure, so a page needs only `navigation`. Page names must differ
 * between features, as a later one replaces an earlier one.
 */
const pagesOf = (feature: DownloadFeature): Record<string, Page> => {
  const navigationOptions = { title: feature.name };
  const ConditionPage = ({ navigation }: PageProps) => (
    <ConditionView navigation={navigation} feature={feature} />
  );
  const RecordPage = ({ navigation }: PageProps) => <RecordView navigation={navigation} feature={feature} />;
  return {
    [feature.conditionPage]: Object.assign(ConditionPage, { navigationOptions }),
    [feature.recordPage]: Object.assign(RecordPage, { navigationOptions }),
  };
};

/** The pages on which bills and forms are taken along for work without a network. */
export const downloadPages: Record<string, Page> = Object.assign(
  { OfflineDownloadPage },
  ...DOWNLOAD_FEATURES.map(pagesOf),
);
