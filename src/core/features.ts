/*
 * Answers what a build offers: its modules, some texts and the filters of its bill lists. An
 * answer is either fixed here, drawn from `APP_TYPE`, or looked up in EXPO_PUBLIC_FEATURES, a list
 * of names parted by commas. Those names are compared exactly, so a blank after a comma would make
 * a name miss. Entries are functions and have to be called: the bare entry is truthy even where
 * its answer is false.
 */
import { toQcStateShow } from '@/framework/billStates';
import {
  QC_STATE_ACCEPTED,
  QC_STATE_DELAYED,
  QC_STATE_PRACTICE_REVIEWED,
  QC_STATE_REVIEWED,
  QC_STATE_STAGED,
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
  TYPE_INSPECTION,
  TYPE_INSPECTION_NAME,
} from '@/framework/constants';
import { BASE_CONFIG } from './config';

export interface FilterItem {
  name: string;
  hide: boolean;
  selected: boolean;
  value: string;
  /**
   * A second state that the same choice stands for: the item for reviewed bills also carries the
   * reviewed state of practice bills.
   */
  value2?: string;
}

export interface FilterGroup {
  name: string;
  hide: boolean;
  items: FilterItem[];
}

export interface FilterData {
  hasChange: boolean;
  groups: FilterGroup[];
}

/**
 * Without a setting `APP_TYPE` is 'halcyra', so a build counts as standard only if it says so.
 */
const isStandard = () => BASE_CONFIG.APP_TYPE === 'standard';
/** Modules that a build is delivered without, unless its settings name them. */
const isSwitchedOn = (name: string) => () =>
  (process.env.EXPO_PUBLIC_FEATURES ?? '').split(',').includes(name);

const filterItem = (name: string, value: string, hide = false): FilterItem => ({
  name,
  hide,
  selected: false,
  value,
});

const stateItem = (state: string, hide = false) => filterItem(toQcStateShow(state), state, hide);

/**
 * Builds new groups and items on each call, so marking one as selected leaves other lists as they
 * were. Called without an argument it hides the staged state and the bills of one's own; `() =>
 * false` shows both.
 */
const listFilterData = (hide: () => boolean = () => true): FilterData => ({
  hasChange: false,
  groups: [
    {
      name: '单据类型',
      hide: false,
      items: [
        filterItem('问题整改', 'inspection'),
        filterItem('优秀做法', 'practice'),
        filterItem('隐蔽验收', 'acceptance'),
      ],
    },
    {
      name: '单据状态',
      hide: false,
      items: [
        stateItem(QC_STATE_STAGED, hide()),
        stateItem(QC_STATE_UNRECTIFIED),
        stateItem(QC_STATE_UNREVIEWED),
        stateItem(QC_STATE_DELAYED),
        { ...stateItem(QC_STATE_REVIEWED), value2: QC_STATE_PRACTICE_REVIEWED },
        stateItem(QC_STATE_ACCEPTED),
      ],
    },
    {
      name: '单据来源',
      hide: false,
      items: [
        filterItem('我创建的', 'MINE', hide()),
        filterItem('抄送我的', 'CC'),
        filterItem('其它', 'OTHER'),
      ],
    },
  ],
});

/** Asked anew each time, so that a build can change an answer without its callers. */
export const features = {
  hasQualityModule: () => true,
  hasTaskModule: isStandard,
  hasSubscribeModule: isStandard,
  hasInnerLoginModule: () => false,
  hasInpsectionFormsModule: isSwitchedOn('hasInpsectionFormsModule'),
  hasUpdateModule: () => true,
  hasFeedbackModule: () => true,
  hasContactModule: () => true,
  docOptionRight: <Options>(options: Options) => options,
  hasDocExtMenus: () => true,
  hasOfflinePTrace: () => true,
  useRemoteHtml: isSwitchedOn('useRemoteHtml'),
  hasProjectModule: isSwitchedOn('hasProjectModule'),
  fourceSingleTenant: () => false,
  showChangeTenant: () => true,
  hasForgetPwdModule: isSwitchedOn('hasForgetPwdModule'),
  resetDefaultPassword: isSwitchedOn('resetDefaultPassword'),
  needHomeTabActiveIcon: () => !isStandard(),
  // Codes and names are two lists matched by position. The index counts within the slice and fits
  // the names only because the slice begins at 0.
  getInspectionTypes: () =>
    TYPE_INSPECTION.slice(0, 3).map((code, index) => ({ code, name: TYPE_INSPECTION_NAME[index] })),
  hasAcceptInspectionType: () => true,
  listFilterData,
  hasStatisticsInspectionTypeFilter: () => true,
  exeptAccepted: () => false,
  getPrivateDisplayName: () => '《Kelvorn信息保护及隐私政策》',
  getPrivatePageTitle: () => 'Kelvorn信息保护及隐私政策',
  isTwoLine: () => true,
  isShowPrivate: () => true,
  isDownloadJssdk: () => true,
  getJssdkVersion: () => '3.6.56',
};
