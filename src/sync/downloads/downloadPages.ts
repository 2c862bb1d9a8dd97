/*
 * Builds the table from page names to functions that return the pages. Three pages are fixed; each
 * download feature adds a condition page and a record page, made from two shared views.
 */
import { connect } from 'react-redux';
import type { Page } from '@/core/storage';
import { BimFileChooserOfflinePage } from './BimFileChooserOfflinePage';
import { ConditionView } from './ConditionView';
import { DOWNLOAD_FEATURES, type DownloadFeature } from './DownloadFeature';
import { OfflineDownloadPage } from './OfflineDownloadPage';
import { RecordView } from './RecordView';
import { StageSelectPage } from './StageSelectPage';

const pagesOf = (feature: DownloadFeature): Record<string, () => Page> => {
  // connect serves to hand in the feature as a prop; nothing is read from the store.
  const forFeature = connect(() => ({ feature }));
  const navigationOptions = { title: feature.name };
  return {
    // The title is put on the new component that connect returns, not on the shared view, so each
    // feature keeps its own.
    [feature.conditionPage]: () => Object.assign(forFeature(ConditionView) as Page, { navigationOptions }),
    [feature.recordPage]: () => Object.assign(forFeature(RecordView) as Page, { navigationOptions }),
  };
};

/** The pages on which bills and forms are taken along for work without a network. */
export const downloadPages: Record<string, () => Page> = Object.assign(
  {
    BimFileChooserOfflinePage: () => BimFileChooserOfflinePage,
    OfflineDownloadPage: () => OfflineDownloadPage,
    StageSelectPage: () => StageSelectPage,
  },
  ...DOWNLOAD_FEATURES.map(pagesOf),
);
