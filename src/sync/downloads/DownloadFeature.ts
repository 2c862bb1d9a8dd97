/*
 * Describes the record types that can be taken along, each as one object with its texts, page
 * names, rights check and filter options. The shared pages work from these objects, so what sets
 * one type apart is kept here. Optional fields switch parts of the condition page on or off.
 * DOWNLOAD_FEATURES holds them all, and listOfferedFeatures keeps those whose rights check passes
 * at the time of the call.
 */
import { toQcStateShow } from '@/framework/billStates';
import {
  QC_STATE_DELAYED,
  QC_STATE_QUALIFIED,
  QC_STATE_STAGED,
  QC_STATE_UNQUALIFIED,
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
  TYPE_CODE_QUALITY_ACCEPTANCE,
  TYPE_CODE_QUALITY_INSPECTION,
  TYPE_CODE_QUALITY_PRACTICE,
} from '@/framework/constants';
import type { BatchType } from '@/services/billDownloads/OfflineDownloadBatch';
import {
  hasAcceptInspectionType,
  isInspectionFormShow,
  isMeasurementBrowser,
  isQualityBrowser,
  isSafetyBrowser,
  isSafetyCheckCreate,
} from '@/services/rights';
import type { IconName } from '@/ui/icons/icons';

export interface Option {
  text: string;
  value: string;
}

/** What differs between the pages on which the records of one type are taken along. */
export interface DownloadFeature {
  type: BatchType;
  name: string;
  /** What one batch is called. */
  billName: string;
  icon: IconName;
  /** Where the records are read: without this page there is no use in having them. */
  modulePage: RouteName;
  /**
   * A function and not a value, because this module is loaded once while the rights depend on the
   * user and the project.
   */
  mayBrowse(): boolean;
  conditionPage: RouteName;
  recordPage: RouteName;
  clearQuestion: string;
  /** Records without states are all taken along. */
  states?: Option[];
  /**
   * Their presence also brings the choice of SOURCES on the condition page.
   */
  types?: Option[];
  /**
   * When it is missing, ConditionView offers all the types.
   */
  isTypeOffered?(type: string): boolean;
  startTypes?(): string[];
}

/**
 * Puts 全部 with an empty value in front, so '' stands for all states. Three values give four
 * options, with the labels taken from toQcStateShow.
 */
const statesOf = (...values: string[]): Option[] => [
  { text: '全部', value: '' },
  ...values.map(value => ({ text: toQcStateShow(value), value })),
];
const OPEN_STATES = [QC_STATE_STAGED, QC_STATE_UNRECTIFIED, QC_STATE_UNREVIEWED];
const INSPECTION_STATES = statesOf(...OPEN_STATES, QC_STATE_DELAYED);

export const SOURCES: Option[] = [
  { text: '我创建的', value: 'MINE' },
  { text: '抄送我的', value: 'CC' },
  { text: '其他', value: 'OTHER' },
];

const clearQuestion = (name: string) => `此操作将清空所有已缓存的${name}单据，确定删除吗？`;

const quality: DownloadFeature = {
  type: 'quality',
  name: '质检清单',
  billName: '质检单',
  icon: 'icon_main_bottom_quality',
  modulePage: 'QualityModulePage',
  mayBrowse: isQualityBrowser,
  conditionPage: 'QualityConditionPage',
  recordPage: 'QualityRecordPage',
  clearQuestion: clearQuestion('质检清单'),
  states: INSPECTION_STATES,
  types: [
    { text: '问题整改', value: TYPE_CODE_QUALITY_INSPECTION },
    { text: '优秀做法', value: TYPE_CODE_QUALITY_PRACTICE },
    { text: '隐蔽验收', value: TYPE_CODE_QUALITY_ACCEPTANCE },
  ],
  startTypes: () => [TYPE_CODE_QUALITY_INSPECTION],
};

/**
 * The type is 'security', and it must stay the key under which features holds this object. The
 * type codes are those of quality with labels of their own: TYPE_CODE_QUALITY_INSPECTION reads
 * 安全整改 here and 问题整改 there.
 */
const safety: DownloadFeature = {
  type: 'security',
  name: '安检清单',
  billName: '安检单',
  icon: 'icon_main_bottom_security',
  modulePage: 'SafetyModulePage',
  mayBrowse: isSafetyBrowser,
  conditionPage: 'SecurityConditionPage',
  recordPage: 'SecurityRecordPage',
  clearQuestion: clearQuestion('安检清单'),
  states: INSPECTION_STATES,
  types: [
    { text: '安全整改', value: TYPE_CODE_QUALITY_INSPECTION },
    { text: '隐蔽验收', value: TYPE_CODE_QUALITY_ACCEPTANCE },
    { text: '优秀做法', value: TYPE_CODE_QUALITY_PRACTICE },
  ],
  // Only acceptance depends on a right; the other types pass without asking for it.
  isTypeOffered: type => type !== TYPE_CODE_QUALITY_ACCEPTANCE || hasAcceptInspectionType(),
  // Without the right to create checks the list is empty.
  startTypes: () => (isSafetyCheckCreate() ? [TYPE_CODE_QUALITY_INSPECTION] : []),
};

const measurement: DownloadFeature = {
  type: 'measurement',
  name: '实测实量',
  billName: '实测实量单',
  icon: 'icon_main_bottom_measure',
  modulePage: 'MeasurementModulePage',
  mayBrowse: isMeasurementBrowser,
  conditionPage: 'MeasurementConditionPage',
  recordPage: 'MeasurementConditionRecordPage',
  clearQuestion: clearQuestion('实测实量'),
  states: statesOf(...OPEN_STATES, QC_STATE_QUALIFIED, QC_STATE_UNQUALIFIED),
};

/**
 * It has no states, so its condition page shows the time of the last download and no choices.
 */
const inspectionForms: DownloadFeature = {
  type: 'inspectionForms',
  name: '停止点见证点',
  billName: '停止点见证点',
  icon: 'icon_inspection_form',
  modulePage: 'InspectionFormModulePage',
  mayBrowse: isInspectionFormShow,
  conditionPage: 'InspectionFormsConditionPage',
  recordPage: 'InspectionFormsConditionRecordPage',
  clearQuestion: clearQuestion('停止点见证点'),
};

/**
 * The Record type makes the compiler ask for an entry for each BatchType. The order of the keys is
 * the order of the rows on the download page.
 */
const features: Record<BatchType, DownloadFeature> = {
  quality,
  security: safety,
  measurement,
  inspectionForms,
};

export const DOWNLOAD_FEATURES = Object.values(features);

/** The records that the user may see. */
export const listOfferedFeatures = (): DownloadFeature[] =>
  DOWNLOAD_FEATURES.filter(({ mayBrowse }) => mayBrowse());
