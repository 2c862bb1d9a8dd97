import { Component, createRef } from 'react';
import { Linking } from 'react-native';
import { WebView as NativeWebView, type WebViewMessageEvent } from 'react-native-webview';
import type { WebViewProps } from './WebView';

/** What a page opens beside itself goes to the browser: iOS would put it in the page's own place. */
const openOutside = ({ nativeEvent: { targetUrl } }: { nativeEvent: { targetUrl: string } }) => {
  if (/^(https?|mailto|tel):/i.test(targetUrl)) Linking.openURL(targetUrl).catch(() => undefined);
};

/** A page inside the app. */
export class WebView extends Component<WebViewProps> {
  private page = createRef<NativeWebView<object>>();

  private onMessage = (event: WebViewMessageEvent) => this.props.onMessage?.(event.nativeEvent.data);

  inject(script: string): void {
    // Without a last value iOS reports a failure for scripts that answer nothing.
    this.page.current?.injectJavaScript(`${script}\ntrue;`);
  }

  render() {
    const { source, onLoad, onLoadEnd, onError, onTitle, userAgent, textZoom, style } = this.props;
    const isOwnFile = 'uri' in source && source.uri.startsWith('file:');
    return (
      <NativeWebView<object>
        ref={this.page}
        source={source}
        // A page given as text has no address, which the default refuses, as it refuses files.
        originWhitelist={'html' in source || isOwnFile ? ['*'] : undefined}
        // A downloaded model lies beside its page.
        allowFileAccess={isOwnFile}
        allowFileAccessFromFileURLs={isOwnFile}
        allowingReadAccessToURL={isOwnFile ? source.uri.replace(/[^/]*$/, '') : undefined}
        userAgent={userAgent}
        textZoom={textZoom}
        onError={onError}
        onHttpError={onError}
        // The system takes the memory of large pages first.
        onRenderProcessGone={onError}
        onContentProcessDidTerminate={onError}
        style={style}
        onLoad={onLoad}
        onLoadEnd={onLoadEnd}
        onMessage={this.onMessage}
        onOpenWindow={openOutside}
        onNavigationStateChange={({ loading, url, title }) => onTitle?.((!loading && title) || url)}
        bounces={false}
      />
    );
  }
}
