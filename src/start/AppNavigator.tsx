import {
  createNavigationContainerRef,
  DefaultTheme,
  NavigationContainer,
  StackActions,
} from '@react-navigation/native';
import { Component } from 'react';
import { AppState, type AppStateStatus } from 'react-native';
import { hasInitialPassword } from '@/account/hasInitialPassword';
import { endInterval } from '@/core/callOnceInInterval';
import { DateUtil } from '@/core/DateUtil';
import { hasPassed } from '@/core/hasPassed';
import { describeEndedForm, keepOnDisk } from '@/core/keptInputs';
import { Latest } from '@/core/Latest';
import type { Navigation } from '@/core/Navigation';
import { holdsInput, openInput } from '@/core/openInput';
import { storage } from '@/core/storage';
import type { Id, TenantId } from '@/core/types';
import { updateData } from '@/core/updateData';
import { askToLeave } from '@/forms/askToLeave';
import { isWriting, untilWritten } from '@/forms/oneWrite';
import { AppTheme } from '@/framework/AppTheme';
import { overlay } from '@/framework/overlay';
import { Toast } from '@/framework/Toast';
import { openPushMessage } from '@/home/messages/messageRouter';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { hardwareBack } from '@/platform/hardwareBack';
import { platform } from '@/platform/platform';
import { push } from '@/platform/push';
import type { PushData } from '@/platform/pushInbox';
import { screenChanged } from '@/platform/tapEcho';
import { changeTenantAndProject, notificationsDevices, registerForPush } from '@/services/tenantProjectApi';
import { AppStack } from './AppStack';
import { loadLaterFeatures } from './laterFeatures';
import { isSecondPress } from './leaveApp';
import { store } from './store';

const PENDING_PUSH_DELAY_MS = 1500;
/** Long enough for the first screen to be painted, and shorter than a thumb needs to the first button. */
const LATER_FEATURES_DELAY_MS = 100;
/** Whoever looks at a chat in between finds his lists as they were. */
const FRESH_MS = 30_000;

interface Start {
  initialRoute: string;
  initialParams?: object;
}

const chooseStart = (): Start => {
  // An initial password is being replaced at another window of the browser.
  if (!storage.isLogin() || hasInitialPassword()) return { initialRoute: 'LoginPage' };
  if (!storage.hasChoose()) return { initialRoute: 'ChoosePage', initialParams: { root: true } };
  const initialRoute = storage.isEnterprisePortal() ? 'EnterpriseHomePage' : 'HomePage';
  return { initialRoute, initialParams: { isRoot: true } };
};

const theme = {
  ...DefaultTheme,
  colors: { ...DefaultTheme.colors, background: AppTheme.pageColor, primary: AppTheme.primaryColor },
};

/** Shows the stack that fits the sign-in, and answers push messages and the phone's back button. */
export class AppNavigator extends Component<object, { nextKey: number }> {
  state = { nextKey: 0 };
  private container = createNavigationContainerRef<Record<string, object | undefined>>();
  private start = chooseStart();
  /** How many pages there are, one above the other. */
  private depth = 0;
  private laterFeatures: ReturnType<typeof setTimeout> | undefined;
  private pendingPush: ReturnType<typeof setTimeout> | undefined;
  private stopBackButton: (() => void) | null = null;
  private stopRefresh: (() => void) | null = null;
  private messages = new Latest();
  private stopFollowing: { remove(): void } | undefined;
  /** When what shows was renewed last, and whether it has to be again. */
  private renewedAt = Date.now();
  private isStale = false;

  componentDidMount() {
    this.laterFeatures = setTimeout(this.loadLaterFeatures, LATER_FEATURES_DELAY_MS);
    push.addListener(this.onPushMessage);
    const endedForm = describeEndedForm();
    if (endedForm) Toast.info(endedForm, 3);
    this.pendingPush = setTimeout(() => push.firePushMessage(), PENDING_PUSH_DELAY_MS);
    this.stopBackButton = hardwareBack.onBack(this.onBackButton);
    this.stopRefresh = deviceEvents.on('mainRefresh', this.onServerBack);
    this.stopFollowing = AppState.addEventListener('change', this.onAppState);
    if (platform.os !== 'web') NetWorkUtil.registNetWorkListener();
    if (this.start.initialParams && this.start.initialRoute !== 'ChoosePage') this.notificationsDevices();
  }

  componentWillUnmount() {
    push.removeListener(this.onPushMessage);
    clearTimeout(this.laterFeatures);
    clearTimeout(this.pendingPush);
    this.stopBackButton?.();
    this.stopRefresh?.();
    this.stopFollowing?.remove();
  }

  notificationsDevices() {
    registerForPush(true);
  }

  /** Of whoever has signed in without a signal the server may not know yet that he uses this phone. */
  private onServerBack = () => {
    if (storage.isLogin() && storage.hasChoose()) notificationsDevices(true).catch(() => undefined);
  };

  /** A page that was opened before its code was there gets its title now. */
  private loadLaterFeatures = async () => {
    await loadLaterFeatures();
    this.forceUpdate();
  };

  private onAppState = (state: AppStateStatus) => {
    if (state !== 'active') return keepOnDisk();
    this.isStale ||= hasPassed(FRESH_MS, this.renewedAt);
    this.renew();
  };

  /** What is below a form waits until that is closed, or until the next morning: the form can show today's date. */
  private renew() {
    if (!this.isStale || (openInput.findInFront() && DateUtil.isToday(this.renewedAt))) return;
    this.isStale = false;
    this.renewedAt = Date.now();
    store.dispatch(updateData());
    NetWorkUtil.comeBack();
  }

  private onBackButton = () => {
    if (this.container.isReady() && this.container.canGoBack()) {
      this.container.goBack();
      return true;
    }
    return !isSecondPress();
  };

  /** A message that was read makes room for the next, unless something is being written on its page. */
  private isReadMessage(): boolean {
    const isForm = isWriting() || openInput.list().some(form => form.isInFront?.());
    const { isPushed = false } = (this.container.getCurrentRoute()?.params ?? {}) as { isPushed?: boolean };
    return isPushed && !isForm;
  }

  /** Of the page that is open, whichever that is, until the next message is tapped. */
  private navigationFor(isNewest: () => boolean): Navigation {
    const push = (route: string, params?: object) => {
      // The back button may have brought up a question while the message was loading.
      overlay.hideAll();
      const open = this.isReadMessage() ? StackActions.replace : StackActions.push;
      this.container.dispatch(open(route, params));
    };
    return { ...this.container, push, isFocused: isNewest } as unknown as Navigation;
  }

  /** Whether the user works in the message's project: then its page opens above whatever he does there. */
  private isHere(projectId: Id, tenantId: TenantId): boolean {
    const isInProject = storage.isLogin() && storage.hasChoose() && !storage.isEnterprisePortal();
    return isInProject && storage.isCurrentTenant(tenantId) && storage.isCurrentProject(projectId);
  }

  /** A message of another project is opened by the home page, after the switch has started it anew. */
  onPushMessage = async (data: PushData | null, tenantId: TenantId | null) => {
    push.clearPushMessage();
    if (!storage.isLogin()) return;
    if (!data?.deptId || !tenantId) return Toast.info('未知格式推送信息！', 2);
    const isNewest = this.messages.begin();
    // A sheet or a question would go on lying over the message, and so would the wait for an earlier one.
    overlay.hideAll();
    if (!isWriting()) Toast.hide();
    if (this.isHere(data.deptId, tenantId)) return openPushMessage(this.navigationFor(isNewest), data);
    // The form that is being sent may be about to close.
    await untilWritten();
    if (!storage.isLogin()) return;
    const follow = () => this.followMessage(data, tenantId, isNewest);
    if (holdsInput()) askToLeave(follow);
    else follow();
  };

  /** Whoever goes on here must not be taken to the other project later. */
  private giveUp = (isNewest: () => boolean) => {
    if (!isNewest()) return false;
    this.messages.begin();
    Toast.hide();
    return true;
  };

  private async followMessage(data: PushData, tenantId: TenantId, isNewest: () => boolean) {
    Toast.loading();
    const release = hardwareBack.onBack(() => this.giveUp(isNewest));
    try {
      await changeTenantAndProject(tenantId, data.deptId as Id, isNewest);
    } catch (error) {
      if (!isNewest()) return;
      const isUnknown = !OfflineStateUtil.isOnLine();
      return Toast.info(isUnknown ? (error as Error).message : '无法切换到消息对应的租户或项目！', 2);
    } finally {
      release();
    }
    Toast.hide();
    storage.pushNotification = { data, tenantId };
    // Their user was asked.
    for (const form of openInput.list()) form.isLeft = true;
    this.start = chooseStart();
    this.setState(({ nextKey }) => ({ nextKey: nextKey + 1 }));
  }

  private onNavigationStateChange = () => {
    screenChanged();
    const depth = this.container.getRootState()?.routes.length ?? 0;
    if (depth < this.depth) endInterval();
    this.depth = depth;
    storage.currentRouteName = this.container.getCurrentRoute()?.name ?? '';
    this.renew();
  };

  render() {
    return (
      <NavigationContainer
        key={`__root_key_${this.state.nextKey}`}
        ref={this.container}
        theme={theme}
        documentTitle={{ formatter: () => 'Domvale' }}
        onReady={this.onNavigationStateChange}
        onStateChange={this.onNavigationStateChange}
      >
        <AppStack {...this.start} />
      </NavigationContainer>
    );
  }
}
