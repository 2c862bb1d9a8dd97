import { Component } from 'react';
import { ActivityIndicator, AppState, StatusBar, StyleSheet, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { hasInitialPassword } from '@/account/hasInitialPassword';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { forgetLeftPhotos } from '@/core/formPhotos';
import { keepOnDisk, loadKeptInputs } from '@/core/keptInputs';
import { isPhotoMissed } from '@/core/lostPhotos';
import { loadStorageData, storage } from '@/core/storage';
import { untilWritten } from '@/forms/oneWrite';
import { Column } from '@/framework/column';
import { OverlayHost, overlay } from '@/framework/overlay';
import { tellOfEcho } from '@/framework/refuseBlindTap';
import { Toast, ToastHost } from '@/framework/Toast';
import { isFirstWindow } from '@/platform/firstWindow';
import { GestureRoot } from '@/platform/GestureRoot';
import { install } from '@/platform/installation';
import { KeyboardRoot } from '@/platform/keyboard';
import { orientation } from '@/platform/orientation';
import { page } from '@/platform/page';
import { photoManager } from '@/platform/photoManager';
import { platform } from '@/platform/platform';
import { TapGuard } from '@/platform/TapGuard';
import { FileTask } from '@/services/transfer/FileTask';
import { connectKit } from '@/ui/connectKit';
import { PageBoundary } from './PageBoundary';
import { RootApp } from './RootApp';
import { takeSignOnToken } from './signOn';

connectKit();

const untilInFront = () =>
  new Promise<void>(resolve => {
    if (AppState.currentState === 'active') return resolve();
    const subscription = AppState.addEventListener('change', state => {
      if (state !== 'active') return;
      subscription.remove();
      resolve();
    });
  });

/** A locked phone keeps the tokens from an app that the system has started in the background. */
const readTokens = async () => {
  if (await storage.loadSecrets()) return;
  await untilInFront();
  await storage.loadSecrets();
};

/** The browser's other windows are closed: from here on this one keeps what is in forms, beside what they have left. */
const takeOver = async () => {
  await loadStorageData();
  loadKeptInputs();
  keepOnDisk();
};

/** Shows a sign of life until the stored state is there, then the app. */
export class App extends Component<object, { hasLoad: boolean }> {
  state = { hasLoad: false };
  private stopResize: (() => void) | null = null;
  private stopFollowing: (() => void) | null = null;

  constructor(props: object) {
    super(props);
    if (!__DEV__) ConsoleUtil.initConsole();
    orientation.lockToPortrait?.();
  }

  async componentDidMount() {
    if (platform.os === 'web') this.stopResize = page.onResize(() => this.forceUpdate());
    try {
      await loadStorageData();
      await readTokens();
      storage.updateStorage();
      if (await isFirstWindow(takeOver)) {
        loadKeptInputs();
        forgetLeftPhotos(storage.storageData).catch(() => undefined);
      }
      const readKept = () => JSON.stringify(storage.storageData);
      photoManager.dropOldFiles(readKept, isPhotoMissed).catch(() => undefined);
      storage.resetOnOffLineShow(true);
      // The app was ended where an initial password has to be replaced.
      if (hasInitialPassword()) storage.logout();
      if (platform.os === 'web') {
        storage.forgetOfflineTokens();
        takeSignOnToken();
      }
    } catch {
      // An unreadable document must not keep the user out: the app starts signed out, with one of its own.
      storage.setItem('storageVersion', storage.version, false);
      loadKeptInputs();
    }
    this.setState({ hasLoad: true }, () => install().catch(() => undefined));
    this.stopFollowing = storage.followSignIn(this.startAnew);
  }

  componentWillUnmount() {
    this.stopResize?.();
    this.stopFollowing?.();
  }

  /** Whoever has signed in at another window of the browser goes on here, too. What is in a form waits for its user. */
  private startAnew = async () => {
    await untilWritten();
    this.setState({ hasLoad: false }, async () => {
      overlay.hideAll();
      Toast.hide();
      FileTask.clearInstance();
      storage.setRootNavigation(null);
      storage.forgetUser();
      await loadStorageData();
      this.setState({ hasLoad: true });
    });
  };

  render() {
    if (!this.state.hasLoad) {
      return (
        <View style={styles.busy}>
          <ActivityIndicator size="large" accessibilityLabel="加载中" />
        </View>
      );
    }
    return (
      <GestureRoot style={styles.root}>
        <StatusBar barStyle="dark-content" />
        <Column>
          <SafeAreaProvider>
            <KeyboardRoot>
              <TapGuard onEcho={tellOfEcho}>
                <OverlayHost>
                  <PageBoundary>
                    <RootApp />
                  </PageBoundary>
                </OverlayHost>
                <ToastHost />
              </TapGuard>
            </KeyboardRoot>
          </SafeAreaProvider>
        </Column>
      </GestureRoot>
    );
  }
}

const styles = StyleSheet.create({
  root: { flex: 1 },
  busy: { flex: 1, backgroundColor: '#FFFFFF', justifyContent: 'center', alignItems: 'center' },
});
