/*
 * Keeps the app's shared runtime state on top of the persisted storage it inherits, and turns page
 * changes into calls on a navigation object. Each navigating method takes the caller's navigation
 * and falls back to `homeNavigation`, so `setRootNavigation` has to run before callers may pass
 * none. With neither at hand the request is dropped without an error. Signing out passes through
 * the overridden `saveLoginToken`, which also clears what was held in memory for the user.
 */
import type { ComponentType } from 'react';
import { callOnceInInterval } from '@/core/callOnceInInterval';
import type { Navigation, PopAction, RemoveActions, RouteParams } from '@/core/Navigation';
import type { TenantEntry, TenantId } from '@/core/types';
import { push } from '@/platform/push';
import type { PushData } from '@/platform/pushInbox';
import { ModeStorage } from './ModeStorage';
import type { AuthorityList } from './ProjectStorage';

const VERSION = 3;

type MaybeNavigation = Navigation | null | undefined;
// biome-ignore lint/suspicious/noExplicitAny: pages take different properties.
export type Page = ComponentType<any>;
export type PageEntry = Page | { screen: Page };

/** Opens, replaces and closes pages, and carries what pages hand each other while the app runs. */
export class AppStorage extends ModeStorage {
  version = VERSION;

  homeNavigation: Navigation | null = null;
  currentRouteName = '';
  /**
   * Does nothing until a page puts its own function here, so it can be called without a check.
   */
  bimFileChooseCallback: (relevantModel: unknown, kind: string) => void = () => undefined;

  screens: Record<string, PageEntry> = {};
  views: Record<string, PageEntry> = {};
  pushNotification: { data: PushData; tenantId: TenantId } | null = null;
  loginTokenThird: string | null = null;
  loginTokenThirdSkip = false;
  currentTab = 0;
  tempTenantInfo: TenantEntry | null = null;
  tempProjectTenantId: TenantId = '0';
  projectAuthority: AuthorityList | null = null;
  partnerRights: AuthorityList | null = null;
  selectedCarouselMenuId: string | number | null = null;
  selectedDesignMenuId: string | number | null = null;
  h5Source: { uri: string } | null = null;

  /** Documents older than the third version cannot be read by this one. */
  updateStorage(): void {
    // A missing version counts as 0, so storage that has never been marked is reset too. With 2
    // stored, 2 >= 3 fails and the reset runs; with 3 it returns here and keeps the data.
    if ((this.getItem('storageVersion') || 0) >= VERSION) return;
    this.resetStorageData();
    this.setItem('storageVersion', VERSION);
  }

  resetData(): void {
    this.resetStorageData();
  }

  /** Without a token the sign-in ends. */
  saveLoginToken(token: string, userId?: string | number): void {
    // The inherited `logout` calls this method with an empty token, and so reaches `forgetUser` as
    // well. An omitted `userId` becomes '0' in the inherited method.
    super.saveLoginToken(token, userId);
    if (!token) this.forgetUser();
  }

  /** Whoever comes next gets no messages, addresses or rights of the last user. */
  forgetUser(): void {
    push.stop();
    this.h5Source = null;
    this.projectAuthority = null;
    this.partnerRights = null;
  }

  getRootNavigation(): Navigation | null {
    return this.homeNavigation;
  }

  setRootNavigation(navigation: Navigation | null): void {
    this.homeNavigation = navigation;
  }

  pushNext(navigation: MaybeNavigation, route: RouteName = 'HomePage', params: RouteParams = {}): void {
    // The navigation is looked up inside the callback, so a push that is held back touches none.
    // Replacing and going back are not limited this way.
    callOnceInInterval(() => (navigation ?? this.homeNavigation)?.push(route, params));
  }

  replaceNext(navigation: MaybeNavigation, route: RouteName = 'HomePage', params: RouteParams = {}): void {
    (navigation ?? this.homeNavigation)?.replace(route, params);
  }

  goBack(navigation?: MaybeNavigation): void {
    (navigation ?? this.homeNavigation)?.goBack();
  }

  /** Pops so many pages, or back to the first page of a route. */
  pop(navigation: MaybeNavigation, count: number | RouteName = 1, params: RouteParams = {}): void {
    const action: PopAction = { type: 'POP', payload: { count, params } };
    (navigation ?? this.homeNavigation)?.dispatch(action);
  }

  globalBack(navigation?: MaybeNavigation, count = 1): void {
    this.pop(navigation, count);
  }

  resetActions(
    navigation: MaybeNavigation,
    params: RouteParams = {},
    fromIndex = 0,
    count = 0,
    currentDeep = 0,
  ): void {
    // As `count` defaults to 0, a call that leaves it out removes nothing and its `params` go
    // nowhere.
    if (count <= 0) return;
    const action: RemoveActions = { type: 'removeActions', fromIndex, count, currentDeep, params };
    (navigation ?? this.homeNavigation)?.dispatch(action);
  }
}
