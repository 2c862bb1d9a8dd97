/*
 * Shows a web page under a loading cover and hands it to the owner for commands. A finished load
 * removes the cover, runs `injectedJS` and then calls `onLoadEnd`. A failed one puts an error view
 * in place of the page, and a tap on it starts anew.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { WebView } from '@/platform/WebView';
import { LoadingView } from '../states/LoadingView';
import { NoDataView } from '../states/NoDataView';
import type { HostedPage } from './pageBridge';

interface Props {
  source: { uri: string };
  title?: string;
  /** Runs in the page each time it has loaded. */
  injectedJS?: string;
  userAgent?: string;
  textZoom?: number;
  onTitle?(title: string): void;
  onMessage?(text: string): void;
  onLoadEnd?(page: HostedPage): void;
  /** Told of the page that takes commands, and of its end. */
  onPage?(page: HostedPage | null): void;
}

interface State {
  load: 'running' | 'done' | 'failed';
}

/** A page inside the app, which can take commands. One that doesn't come can be asked for again. */
export class BimWebView extends Component<Props, State> {
  state: State = { load: 'running' };
  private page: WebView | null = null;

  /**
   * React calls this with the page when it is mounted and with null when it goes. It has to stay
   * one fixed function: a new one at each render would make React report null and the page again
   * every time.
   */
  private setPage = (page: WebView | null) => {
    this.page = page;
    this.props.onPage?.(page);
  };

  private onLoad = () => {
    const { page } = this;
    const { injectedJS, onLoadEnd } = this.props;
    if (!page) return;
    this.setState({ load: 'done' });
    // The script goes in before `onLoadEnd`, so commands sent from there find it already injected.
    if (injectedJS) page.inject(injectedJS);
    onLoadEnd?.(page);
  };

  private onError = () => this.setState({ load: 'failed' });
  /**
   * The failed state had removed the web view, so going back to running mounts a new one, which
   * loads the source again.
   */
  private retry = () => this.setState({ load: 'running' });

  render() {
    const { source, title = '预览', userAgent, textZoom, onTitle, onMessage } = this.props;
    const { load } = this.state;
    if (load === 'failed') return <NoDataView type={NoDataView.TYPE_NETWORK_ERROR} onPress={this.retry} />;
    return (
      <View style={styles.page}>
        <WebView
          ref={this.setPage}
          source={source}
          title={title}
          userAgent={userAgent}
          textZoom={textZoom}
          onTitle={onTitle}
          onMessage={onMessage}
          onLoad={this.onLoad}
          onError={this.onError}
        />
        {load === 'running' && (
          <View style={styles.loading}>
            <LoadingView />
          </View>
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.cardColor },
  loading: { ...StyleSheet.absoluteFill, backgroundColor: AppTheme.pageColor },
});
