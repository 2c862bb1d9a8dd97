import { Component, createElement, createRef } from 'react';
import type { ViewStyle } from 'react-native';

export interface WebViewProps {
  /** A page by its address, or by its text. */
  source: { uri: string } | { html: string };
  onLoad?(): void;
  onLoadEnd?(): void;
  /** The page could not be opened. */
  onError?(): void;
  /** Called with a page's address while it loads, then with its own title. */
  onTitle?(title: string): void;
  /** Texts that the page sends through `ReactNativeWebView.postMessage`. */
  onMessage?(text: string): void;
  /** What the page takes the phone for. */
  userAgent?: string;
  /** How large letters are, in percent, whatever the user has chosen for his phone. */
  textZoom?: number;
  style?: ViewStyle;
  title?: string;
}

const addressOf = (source: WebViewProps['source']) => ('uri' in source ? source.uri : undefined);

const isForeign = (address: string) =>
  new URL(address, window.location.href).origin !== window.location.origin;

/**
 * The browser shows a page of another server only without that server's cookies. It may do all that pages do but put
 * another page in the place of the whole app, such as a copy of the login.
 */
const FOREIGN = {
  credentialless: '',
  sandbox:
    'allow-scripts allow-same-origin allow-forms allow-modals allow-downloads allow-popups allow-popups-to-escape-sandbox',
};

type PageWindow = Window & { ReactNativeWebView?: { postMessage(text: string): void } };

/** A page inside the app. Only texts of this very frame are taken: any other window may post as well. */
export class WebView extends Component<WebViewProps> {
  private frame = createRef<HTMLIFrameElement>();

  componentDidMount() {
    window.addEventListener('message', this.onWindowMessage);
    this.tellAddress();
  }

  componentDidUpdate({ source }: WebViewProps) {
    if (addressOf(source) !== addressOf(this.props.source)) this.tellAddress();
  }

  componentWillUnmount() {
    window.removeEventListener('message', this.onWindowMessage);
  }

  private onWindowMessage = (event: MessageEvent) => {
    if (event.source !== this.frame.current?.contentWindow || typeof event.data !== 'string') return;
    this.props.onMessage?.(event.data);
  };

  private tellAddress() {
    const address = addressOf(this.props.source);
    if (address) this.props.onTitle?.(address);
  }

  /** In place of a page that doesn't come the browser shows one of its own, which nobody may look into. */
  private hasFailed() {
    const address = addressOf(this.props.source);
    return !!address && !isForeign(address) && !this.frame.current?.contentDocument;
  }

  private onLoad = () => {
    if (this.hasFailed()) return this.props.onError?.();
    const pageWindow = this.frame.current?.contentWindow as PageWindow | null | undefined;
    // Pages talk to the app as they do on phones.
    if (pageWindow && this.frame.current?.contentDocument) {
      pageWindow.ReactNativeWebView = { postMessage: text => this.props.onMessage?.(text) };
    }
    const title = this.frame.current?.contentDocument?.title;
    if (title) this.props.onTitle?.(title);
    this.props.onLoad?.();
    this.props.onLoadEnd?.();
  };

  /** Runs a script in the page; foreign pages take none. */
  inject(script: string): void {
    const page = this.frame.current?.contentDocument;
    const element = page?.createElement('script');
    if (!page || !element) return;
    element.text = script;
    page.documentElement.append(element);
    element.remove();
  }

  render() {
    const { source, title, style } = this.props;
    return createElement('iframe', {
      ref: this.frame,
      title,
      onLoad: this.onLoad,
      style: { flex: 1, border: 0, width: '100%', ...(style as object) },
      // Before the address, which starts the load.
      ...('uri' in source && isForeign(source.uri) && FOREIGN),
      ...('html' in source ? { srcDoc: source.html } : { src: source.uri }),
    });
  }
}
