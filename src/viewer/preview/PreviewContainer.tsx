/*
 * Starts the local server on mounting and shows its children once that server runs, or a failure
 * text when a second start fails too. The web needs no server, so there the children show at once.
 * While this is mounted the phone may turn; unmounting locks it upright again and stops the
 * server. `isGone` tells a start that is still under way that nobody waits for it.
 */
import { Component, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { localServer } from '@/platform/localServer';
import { orientation } from '@/platform/orientation';
import { platform } from '@/platform/platform';

interface State {
  /**
   * During INIT the page is empty, so no child can ask the server for a file too early.
   */
  server: 'INIT' | 'SUCCESS' | 'FAIL';
}

const startServer = () => new Promise<boolean>(resolve => localServer.startServer(resolve));

/** Gives a model or drawing the local server, for downloaded packages, and both positions of the phone. */
export class PreviewContainer extends Component<{ children: ReactNode }, State> {
  state: State = { server: platform.os === 'web' ? 'SUCCESS' : 'INIT' };
  private isGone = false;

  componentDidMount() {
    orientation.unlockAllOrientations?.();
    if (platform.os === 'web') return;
    this.start();
    this.tellOfTurning();
  }

  componentWillUnmount() {
    this.isGone = true;
    orientation.lockToPortrait?.();
    if (platform.os !== 'web') localServer.stopServer();
  }

  private async start() {
    let isRunning = await startServer();
    // One more try after a stop, unless the user has left in the meantime.
    if (!isRunning && !this.isGone) {
      localServer.stopServer();
      isRunning = await startServer();
    }
    // The stop at unmounting may have come before this start was done, so the server is stopped
    // again here, and no state is set on an unmounted component.
    if (this.isGone) localServer.stopServer();
    else this.setState({ server: isRunning ? 'SUCCESS' : 'FAIL' });
  }

  /** Phones don't say whether they keep the screen upright, so every user hears it once. */
  private tellOfTurning() {
    // Where the platform can't unlock turning there is nothing to tell, and the tip isn't marked
    // as told.
    if (!orientation.unlockAllOrientations || storage.isTipProtraitLock()) return;
    storage.saveTipProtraitLock(true);
    Toast.info('为优化操作体验，本页面支持横屏浏览');
  }

  render() {
    const { server } = this.state;
    return (
      <View style={styles.page}>
        {server === 'FAIL' && <Text style={styles.failure}>本地服务启动失败，请退出重试！</Text>}
        {server === 'SUCCESS' && this.props.children}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.cardColor },
  failure: { marginTop: 16, fontSize: 14, textAlign: 'center', color: AppTheme.secondTextColor },
});
