/*
 * Keeps small remembered values in the storage document: mode and overlay flags, hints, unread
 * counters, search history, measurement drafts and settings. The accessors go through `setItem`,
 * `getItem`, `loadItem` and `removeItem`, so a read is answered from memory at once while the disk
 * write follows later. How far a value reaches is decided by its key: some keys carry the user,
 * some the project as well through `scoped`, and some neither, so that all accounts on the device
 * share them. As keys are built at the moment of the call, a change of user or project leads to
 * other values without any clearing.
 */
import type { MessageNumberInfo } from '@/core/types';
import { ProjectStorage } from './ProjectStorage';

const FAIL_STATE_DELAY_MS = 2000;

interface CountChange {
  noticeCountUpdate?: number | null;
  markupCountUpdate?: number | null;
}

/**
 * A missing count becomes 0 and a negative one is raised to 0, so -1 is stored as 0.
 */
const atLeastZero = (count = 0) => Math.max(0, count);

/** The chosen mode, hints, counters and settings. */
export class ModeStorage extends ProjectStorage {
  /**
   * The one pending clear, held so that a later call can cancel it. It lives in memory only: if
   * the app ends during the wait, the stored true stays.
   */
  private failStateTimer: ReturnType<typeof setTimeout> | undefined;

  /**
   * True stands for online, although the key speaks of offline. Before the first call the getter
   * gives undefined, which is neither.
   */
  setOfflineState = (isOnline: boolean) => this.setItem(`offlineState${this.userName}`, isOnline);
  getOfflineState = (): boolean | undefined => this.getItem(`offlineState${this.userName}`);

  /**
   * The list itself is shared by all accounts; `resetOnOffLineShow` needs it to build the keys of
   * users other than the current one.
   */
  saveUsernameList(name: string): void {
    const names: string[] = this.getItem('UsernameList') ?? [];
    if (!names.includes(name)) this.setItem('UsernameList', [...names, name]);
  }

  private setOverlayFlag(key: string, flag: boolean): void {
    // A flag that was not stored yet counts as true, so setting true for a new user writes nothing
    // and leaves the name list alone.
    if ((this.getItem(`${key}${this.userName}`) ?? true) === flag) return;
    this.saveUsernameList(this.userName);
    this.setItem(`${key}${this.userName}`, flag);
  }

  setToOnlineIsShow = (flag: boolean) => this.setOverlayFlag('ToOnlineIsShow', flag);
  getToOnlineIsShow = (): boolean => this.getItem(`ToOnlineIsShow${this.userName}`) ?? true;
  setToOfflineIsShow = (flag: boolean) => this.setOverlayFlag('ToOfflineIsShow', flag);
  getToOfflineIsShow = (): boolean => this.getItem(`ToOfflineIsShow${this.userName}`) ?? true;

  /**
   * Reaches all listed accounts, not just the current one. `setOverlayFlag` lists the name before
   * it stores a flag, so the flags it has set are found here.
   */
  resetOnOffLineShow(flag: boolean): void {
    const names: string[] = this.getItem('UsernameList') ?? [];
    for (const name of names.filter(Boolean)) {
      this.setItem(`ToOnlineIsShow${name}`, flag);
      this.setItem(`ToOfflineIsShow${name}`, flag);
    }
  }

  /** The record of a bill that could not be sent and is being corrected. */
  setFailItem = (item: Record<string, unknown> | null) => this.setItem('FailItem', item);
  getFailItem = (): Record<string, unknown> | null | undefined => this.getItem('FailItem');

  /** Clearing waits, so that every read of the page just opened still finds the local copy. */
  setFailState(flag: boolean): void {
    // Cancelled in both cases: a new true must not be wiped by an older clear, and a second false
    // starts the wait again instead of adding another timer.
    clearTimeout(this.failStateTimer);
    if (flag) this.setItem('FailState', true);
    else this.failStateTimer = setTimeout(() => this.setItem('FailState', false), FAIL_STATE_DELAY_MS);
  }

  getFailState = (): boolean | undefined => this.getItem('FailState');

  saveElementName = (element: unknown) => this.setItem('elementName', element);
  // biome-ignore lint/suspicious/noExplicitAny: an element record as the viewer page reports it.
  getElementName = (): any => this.getItem('elementName');

  /**
   * With project 42 the key begins `key-42-` and ends with the user. It follows `loadProject`, so
   * inside `inProject` it points at that project, and in the portal at the portal.
   */
  private scoped = (key: string) => `${key}-${this.loadProject()}-${this.user}`;

  saveLastModelUpdateVersion = (versionId: string | number) =>
    this.setItem(this.scoped('LAST_MODEL_UPDATE_VERSION'), versionId);
  getLastModelUpdateVersion = (): string | number | undefined =>
    this.getItem(this.scoped('LAST_MODEL_UPDATE_VERSION'));

  saveModelPreviewSetting = (value: unknown) => this.setItem('__KEY_MODEL_PREVIEW_SETTING', value);
  getModelPreviewSetting = (): unknown => this.getItem('__KEY_MODEL_PREVIEW_SETTING');

  /**
   * Replaces both counts: one that is left out is stored as 0. To change just one, use
   * `updateMessageNumberInfo`.
   */
  saveMessageNumberInfo({ noticeCount, markupCount }: MessageNumberInfo): void {
    this.setItem(this.scoped('__KEY_MESSAGE_NUMBER_INFO'), {
      noticeCount: atLeastZero(noticeCount),
      markupCount: atLeastZero(markupCount),
    });
  }

  /**
   * Takes differences, not totals, and a missing or null one changes nothing. With 2 notices
   * stored, an update of -3 gives -1, which is saved as 0.
   */
  updateMessageNumberInfo({ noticeCountUpdate, markupCountUpdate }: CountChange): void {
    const { noticeCount = 0, markupCount = 0 } = this.getMessageNumberInfo();
    this.saveMessageNumberInfo({
      noticeCount: noticeCount + (noticeCountUpdate ?? 0),
      markupCount: markupCount + (markupCountUpdate ?? 0),
    });
  }

  getMessageNumberInfo = (): MessageNumberInfo => this.loadItem(this.scoped('__KEY_MESSAGE_NUMBER_INFO'), {});

  /**
   * Only a real true is stored as '1'; other truthy values, such as 1, end up as '0'.
   */
  saveTipProtraitLock = (flag: unknown = false) =>
    this.setItem(`tipProtraitLock-${this.user}`, flag === true ? '1' : '0');
  isTipProtraitLock = (): boolean => this.getItem(`tipProtraitLock-${this.user}`) === '1';
  /**
   * Each guide number has its own key, so marking guide 1 leaves guide 2 unmarked.
   */
  saveTipMeasureGuide = (guide = 1) => this.setItem(`__KEY_TIP_MEASURE_GUIDE-${guide}-${this.user}`, true);
  isTipMeasureGuide = (guide = 1): boolean => !!this.getItem(`__KEY_TIP_MEASURE_GUIDE-${guide}-${this.user}`);

  /** What kinds of unit the user belongs to differs from project to project. */
  setDWInfo(flag: boolean, key: string): void {
    this.setItem(this.scoped(key), flag);
    // Left in place, the value without a project would go on answering for each project that has
    // none of its own.
    this.removeItem(`${key}${this.userName}`);
  }

  /** An older app knew it of the last project alone. */
  getDWInfo = (key: string): boolean | undefined =>
    this.getItem(this.scoped(key)) ?? this.getItem(`${key}${this.userName}`);
  setIsSGDW = (flag: boolean) => this.setDWInfo(flag, '__KEY_IS_SGDW');
  isSGDW = () => this.getDWInfo('__KEY_IS_SGDW');
  setIsJLDW = (flag: boolean) => this.setDWInfo(flag, '__KEY_IS_JLDW');
  isJLDW = () => this.getDWInfo('__KEY_IS_JLDW');
  setIsJSDW = (flag: boolean) => this.setDWInfo(flag, '__KEY_IS_JSDW');
  isJSDW = () => this.getDWInfo('__KEY_IS_JSDW');

  setPrivateDisabled = (flag: boolean) => this.setItem('__KEY_PRIVATE_STATUS', flag);
  isPrivateDisabled = (): boolean | undefined => this.getItem('__KEY_PRIVATE_STATUS');
  setPrivateVersion = (version?: string | number) => this.setItem('__KEY_PRIVATE_VERSION', version);
  getPrivateVersion = (): string | number | undefined => this.getItem('__KEY_PRIVATE_VERSION');

  private searchKey = (type: string) => `searchHistory-${this.loadProject()}-${type}-${this.user}`;
  setSearchHistory = (type: string, history: string) => this.setItem(this.searchKey(type), history);
  loadSearchHistory = (type: string): string | undefined => this.getItem(this.searchKey(type));

  private draftsKey = (owner: string | number) => `measurementDrafts-${owner}-${this.user}`;
  /** By the id of the item. */
  loadMeasurementDrafts = (owner: string | number): Record<string, string> =>
    this.loadItem(this.draftsKey(owner), {});
  /**
   * An empty set removes the key instead of storing an empty object; `loadMeasurementDrafts` gives
   * an empty object either way. The given drafts replace the stored ones as a whole.
   */
  saveMeasurementDrafts(owner: string | number, drafts: Record<string, string>): void {
    if (Object.keys(drafts).length > 0) this.setItem(this.draftsKey(owner), drafts);
    else this.removeItem(this.draftsKey(owner));
  }

  setAutoDownload = (value: boolean) => this.setItem(`autoDownload${this.user}`, value);
  loadAutoDownload = (): boolean | undefined => this.getItem(`autoDownload${this.user}`);
}
