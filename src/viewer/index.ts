/*
 * Gathers what the viewer offers to the rest of the app in one object: pages, a view to embed and
 * a reducer. Pages and view are wrapped in functions that return the class, so a user of the
 * object calls the entry first and then renders the result. The cast of the reducer widens its
 * type and changes nothing at run time.
 */
import type { Reducer } from 'redux';
import { transformInfoReducer } from '@/services/transformInfo';
import { BimFileChooserPage } from './choose/BimFileChooserPage';
import { ModelDrawingPreviewPage } from './preview/ModelDrawingPreviewPage';
import { PreviewComponent } from './preview/PreviewComponent';
import { ViewerMenuPage } from './preview/ViewerMenuPage';
import { EquipmentModelElementHistoryList } from './records/EquipmentModelElementHistoryList';
import { RelevantBlueprintOfflinePage, RelevantModelOfflinePage } from './records/offlinePages';
import { RelevantBlueprintPage, RelevantModlePage } from './records/relevantPages';
import { BimSearchPage } from './search/BimSearchPage';

/**
 * The keys are the names under which the pages can be looked up, and they repeat the class names
 * exactly, `RelevantModlePage` included. Renaming a class with its shorthand key would change the
 * lookup name too.
 */
export const viewerPackage = {
  pages: {
    BimFileChooserPage: () => BimFileChooserPage,
    BimSearchPage: () => BimSearchPage,
    EquipmentModelElementHistoryList: () => EquipmentModelElementHistoryList,
    ModelDrawingPreviewPage: () => ModelDrawingPreviewPage,
    RelevantBlueprintOfflinePage: () => RelevantBlueprintOfflinePage,
    RelevantBlueprintPage: () => RelevantBlueprintPage,
    RelevantModelOfflinePage: () => RelevantModelOfflinePage,
    RelevantModlePage: () => RelevantModlePage,
    ViewerMenuPage: () => ViewerMenuPage,
  },
  /** Other features show files by it, within pages of their own. */
  views: { PreviewComponent: () => PreviewComponent },
  reducers: { transformInfo: transformInfoReducer as Reducer },
};
