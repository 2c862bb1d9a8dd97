import { Component } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { loadStorageData, storage } from '@/core/storage';
import { OverlayHost } from '@/framework/overlay';
import { ToastHost } from '@/framework/Toast';
import { GestureRoot } from '@/platform/GestureRoot';
import { install } from '@/platform/installation';
import { orientation } from '@/platform/orientation';
import { page } from '@/platform/page';
import { platform } from '@/platform/platform';
import { TapGuard } from '@/platform/TapGuard';
import { connectKit } from '@/ui/connectKit';
import { RootApp } from './RootApp';
import { takeSignOnToken } from './signOn';

connectKit();

/** Shows a sign of life until the stored state is there, then the app. */
export class App extends Component<object, { hasLoad: boolean }> {
  state = { hasLoad: false };
  private stopResize: (() => void) | null = null;

  constructor(props: object) {
    super(props);
    if (!__DEV__) ConsoleUtil.initConsole();
    orientation.lockToPortrait?.();
  }

  async componentDidMount() {
    if (platform.os === 'web') this.stopResize = page.onResize(() => this.forceUpdate());
    try {
      await loadStorageData();
      storage.updateStorage();
      storage.resetOnOffLineShow(true);
      if (platform.os === 'web') takeSignOnToken();
    } catch {
      // An unreadable document must not keep the user out: the app starts signed out.
    }
    this.setState({ hasLoad: true }, () => install().catch(() => undefined));
  }

  componentWillUnmount() {
    this.stopResize?.();
  }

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
        <SafeAreaProvider>
          <TapGuard>
            <RootApp />
            <OverlayHost />
            <ToastHost />
          </TapGuard>
        </SafeAreaProvider>
      </GestureRoot>
    );
  }
}

const styles = StyleSheet.create({
  root: { flex: 1 },
  busy: { flex: 1, backgroundColor: '#FFFFFF', justifyContent: 'center', alignItems: 'center' },
});
