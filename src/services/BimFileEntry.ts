import type { Id } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { DOCTYPE_DRAWING, DOCTYPE_MODEL } from '@/framework/constants';
import type {
  FoundFile,
  RecordFeature,
  RelevantBlueprint,
  RelevantData,
  RelevantFile,
  RelevantModel,
} from './bimPages';

type From = Navigation | null;

const MODEL_PAGE = 'RelevantModlePage';
const BLUEPRINT_PAGE = 'RelevantBlueprintPage';

const chooseFile =
  (docType: number, previewPage: RouteName) =>
  (navigation: From, relevantData: RelevantData): void =>
    storage.pushNext(navigation, 'BimFileChooserPage', { docType, previewPage, relevantData });

const chooseBlueprint = chooseFile(DOCTYPE_DRAWING, BLUEPRINT_PAGE);
const chooseModel = chooseFile(DOCTYPE_MODEL, MODEL_PAGE);

const showFile =
  (page: RouteName) =>
  (navigation: From, relevantFile: RelevantFile, relevantData: RelevantData): void =>
    storage.pushNext(navigation, page, { relevantFile, relevantData });

const previewBlueprint = showFile(BLUEPRINT_PAGE);
const previewModel = showFile(MODEL_PAGE);

const toDrawingFile = (drawing: RelevantBlueprint): RelevantFile => ({
  drawingStrovaFileId: drawing.drawingStrovaFileId,
  name: drawing.drawingName,
  drawingPositionX: drawing.drawingPositionX,
  drawingPositionY: drawing.drawingPositionY,
});

/** A form that has a place on a drawing already shows it there; else the user begins with the file. */
const chooseBlueprintFor =
  (feature: RecordFeature) =>
  (navigation: From, drawing: RelevantBlueprint = {}): void =>
    drawing.drawingName
      ? previewBlueprint(navigation, toDrawingFile(drawing), { pageType: `PAGE_TYPE_EDIT_${feature}` })
      : chooseBlueprint(navigation, { pageType: `PAGE_TYPE_NEW_${feature}` });

/** The same for an element of a model; `form` is what the form knows of the place so far. */
const chooseModelFor =
  (feature: RecordFeature) =>
  (navigation: From, model: RelevantModel = {}, form: Omit<RelevantData, 'pageType'> = {}): void => {
    const { selectedSegment, buildingId, buildingName } = form;
    // A form without a building says nothing about that of the file.
    const building = buildingId ? { buildingId, buildingName } : {};
    if (!model.strovaFileId)
      return chooseModel(navigation, { ...form, pageType: `PAGE_TYPE_NEW_${feature}` });
    previewModel(
      navigation,
      { ...model, ...building },
      { pageType: `PAGE_TYPE_EDIT_${feature}`, selectedSegment },
    );
  };

/** Opens the pages that several features lead to; without a navigation, above the home page. */
export const BimFileEntry = {
  chooseBlueprint,
  chooseModel,
  /** The choice comes back through `storage.bimFileChooseCallback`. */
  chooseBlueprintFromQualityNew: chooseBlueprintFor('QUALITY'),
  chooseModelFromQualityNew: chooseModelFor('QUALITY'),
  chooseBlueprintFromSecurityNew: chooseBlueprintFor('SECURITY'),
  chooseModelFromSecurityNew: chooseModelFor('SECURITY'),
  chooseBlueprintFromMeasurementNew: chooseBlueprintFor('MEASUREMENT'),
  chooseModelFromMeasurementNew: chooseModelFor('MEASUREMENT'),
  chooseModelFromFacilityNew: chooseModelFor('EQUIPMENT'),

  showBlueprintFromDetail(navigation: From, drawing: RelevantBlueprint): void {
    previewBlueprint(navigation, toDrawingFile(drawing), { pageType: 'PAGE_TYPE_DETAIL' });
  },
  showModelFromDetail(navigation: From, model: RelevantModel): void {
    previewModel(navigation, model, { pageType: 'PAGE_TYPE_DETAIL' });
  },

  /** A file alone, without records. */
  toModelOfflinePreview(navigation: From, file: FoundFile, versionId: Id, baseUrl?: string): void {
    storage.pushNext(navigation, 'RelevantModelOfflinePage', { file, versionId, baseUrl });
  },
  showBlueprintOfflinePage(navigation: From, file: FoundFile, versionId: Id, baseUrl?: string): void {
    storage.pushNext(navigation, 'RelevantBlueprintOfflinePage', { file, versionId, baseUrl });
  },

  /** `createType` is `CREATE_TYPE_RECTIFY` or `CREATE_TYPE_REVIEW`. */
  showNewReviewPage(navigation: From, qualityCheckListId: Id, createType: number): void {
    storage.pushNext(navigation, 'NewReviewPage', { qualityCheckListId, createType });
  },
  /** For a step that could not be sent. */
  toNewReviewPage(navigation: From, qualityCheckListId: Id, createType: number): void {
    storage.pushNext(navigation, 'NewReviewPage', { qualityCheckListId, createType, fromFail: true });
  },
  showNewSafetyReviewPage(
    navigation: From,
    qualityCheckListId: Id,
    createType: number,
    inspectionType: string,
  ): void {
    storage.pushNext(navigation, 'SafetyNewReviewPage', { qualityCheckListId, createType, inspectionType });
  },
  toNewSafetyReviewPage(
    navigation: From,
    qualityCheckListId: Id,
    createType: number,
    inspectionType: string,
  ): void {
    const params = { qualityCheckListId, createType, inspectionType, fromFail: true };
    storage.pushNext(navigation, 'SafetyNewReviewPage', params);
  },
};
