/*
 * Builds the tabs for models and drawings around one shared file chooser page, which is looked up
 * by key at each call.
 */
import { findPageByKey } from '@/core/findPage';
import { DOCTYPE_DRAWING, DOCTYPE_MODEL } from '@/framework/constants';
import type { RecordFeature } from '@/services/bimPages';
import type { ModuleTab } from '@/ui/bars/ModuleTabs';

const fileTab = (
  feature: RecordFeature,
  tab: Pick<ModuleTab, 'key' | 'title' | 'icon'>,
  docType: number,
  previewPage: RouteName,
): ModuleTab[] => {
  const ChooserPage = findPageByKey('BimFileChooserPage');
  // An empty array lets callers spread the result, so the tab simply drops out.
  if (!ChooserPage) return [];
  // The page type ends in _MODEL for drawings too; the document type and preview page tell them
  // apart.
  const params = { docType, previewPage, relevantData: { pageType: `PAGE_TYPE_${feature}_MODEL` } };
  return [{ ...tab, render: navigation => <ChooserPage navigation={navigation} route={{ params }} /> }];
};

/** The project's models, on which a feature shows its records. */
export const modelTab = (feature: RecordFeature): ModuleTab[] =>
  fileTab(
    feature,
    { key: 'models', title: '模型', icon: 'icon_tab_model' },
    DOCTYPE_MODEL,
    'RelevantModlePage',
  );

export const drawingTab = (feature: RecordFeature): ModuleTab[] =>
  fileTab(
    feature,
    { key: 'drawings', title: '图纸', icon: 'icon_tab_drawing' },
    DOCTYPE_DRAWING,
    'RelevantBlueprintPage',
  );
