/*
 * Asks the loader of the request's type for a page, shows it in a web view and acts on what the
 * page posts. `load` runs on mounting and on each retry, and ends in `content` for a page, or
 * through `fail` in an error or the network view. A page that stands is kept in `page`, so another
 * model or a renewed code reaches it as a script instead of a new page. `latest` guards the waits
 * in `load`, so that an outdated answer changes nothing.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import type { RequestError } from '@/core/http';
import { Latest } from '@/core/Latest';
import { describeLoadFailure } from '@/forms/describeLoadFailure';
import { AppTheme } from '@/framework/AppTheme';
import { LoadingView } from '@/ui/states/LoadingView';
import { NoDataView } from '@/ui/states/NoDataView';
import { BimWebView } from '@/ui/webPage/BimWebView';
import { readMessage } from '../bridge/BridgeMessage';
import { type ViewerPage, viewerCommands } from '../bridge/viewerCommands';
import { fetchViewToken } from './fetchViewToken';
import type { PreviewSource } from './PreviewLoader';
import type { PreviewRequest } from './PreviewRequest';
import { previewLoaders } from './previewLoaders';

interface Props {
  request: PreviewRequest;
  onPage?(page: ViewerPage | null): void;
  onMessage?(text: string): void;
  onLoaded?(source: PreviewSource): void;
}

interface State {
  content?: PreviewSource;
  error?: string;
  isOffNetwork?: boolean;
  canRetry?: boolean;
}

/**
 * Matches inside the name too, so `relevant_model` and `model_drawing` count, while `doc`, `pdf`
 * and `word` don't.
 */
const isOfModels = ({ type }: PreviewRequest) => /model|drawing|integration/.test(type);

/** Asks how a file can be shown, and shows it. */
export class SourcePreview extends Component<Props, State> {
  state: State = {};
  /**
   * Chosen once for an instance; a later type in the props doesn't change it.
   */
  private loader = previewLoaders[this.props.request.type];
  private page: ViewerPage | null = null;
  private latest = new Latest();

  componentDidMount() {
    this.load();
  }

  componentWillUnmount() {
    this.latest.end();
  }

  load = async (): Promise<void> => {
    // Read before the wait, so the callbacks told at the end belong to the request that was asked.
    const { request, onLoaded } = this.props;
    const isWanted = this.latest.begin();
    // Clears the failure but not `content`: a page that was shown stays while the next answer is
    // on its way.
    this.setState({ error: undefined, isOffNetwork: false, canRetry: false });
    try {
      const content = await this.loader.loadSource(request);
      if (!isWanted()) return;
      // A loader can answer without a page, as for a model not downloaded while offline.
      // `canRetry` is still false then, so the error gets no refresh button.
      if (!content?.source) return this.fail(content?.error);
      // The page is the same for all models: the one that stands takes the new model.
      if (this.page && content.viewToken) this.page.inject(viewerCommands.reload(content.viewToken));
      this.setState({ content });
      onLoaded?.(content);
      request.onLoadFileMeta?.(content.fileMeta);
    } catch (error) {
      // Describing the failure takes a wait of its own, so `isWanted` has to be asked again after
      // it.
      const { text, canRetry } = await describeLoadFailure(error);
      if (!isWanted()) return;
      ConsoleUtil.reportFault(error);
      this.setState({ canRetry });
      this.fail(text, error as RequestError);
    }
  };

  /** A lost network is no verdict on a model: it can be asked for again. A document may be on the device. */
  private fail(reason?: string, { OffNetWork }: Partial<RequestError> = {}): void {
    const { request } = this.props;
    const isModel = isOfModels(request);
    // Returns before `loadError`, so the screen around isn't told that the model failed. A
    // document goes on and shows its reason.
    if (isModel && OffNetWork) return this.setState({ isOffNetwork: true });
    const error = reason || (isModel ? '加载模型失败' : '加载文件失败');
    this.setState({ error });
    request.loadError?.(error);
  }

  private setPage = (page: ViewerPage | null) => {
    this.page = page;
    this.props.onPage?.(page);
  };

  private onMessage = (text: string) => {
    const message = readMessage(text);
    // Ends here, so `onMessage` of the props doesn't hear of a load error. It does get the other
    // texts, even those that `readMessage` can't read.
    if (message?.action === 'loadError') return this.fail(message.data);
    if (message?.action === 'invalidateToken') this.renewToken();
    this.props.onMessage?.(text);
  };

  /** Where that fails, the page goes on offering another try. */
  private async renewToken(): Promise<void> {
    const { request } = this.props;
    // A drawing view is renewed through the model it lies in. A failed request becomes undefined,
    // and nothing is injected.
    const viewToken = await fetchViewToken(request.model ?? request).catch(() => undefined);
    if (viewToken) this.page?.inject(viewerCommands.reload(viewToken));
  }

  private onLoadEnd = (page: ViewerPage) => this.loader.onLoadEnd?.(page, this.props.request.xdata);

  render() {
    const { content, error, isOffNetwork, canRetry } = this.state;
    // Failures are checked before `content`, which may still hold the page from an earlier load.
    if (isOffNetwork) return <NoDataView type={NoDataView.TYPE_NETWORK_ERROR} onPress={this.load} />;
    if (error) return <NoDataView text={error} onRefresh={canRetry ? this.load : undefined} />;
    if (!content?.source) {
      return (
        <View style={styles.loading}>
          <LoadingView />
        </View>
      );
    }
    return (
      <BimWebView
        source={content.source}
        injectedJS={content.injectedJS}
        userAgent={this.loader.userAgent}
        textZoom={content.textZoom}
        onMessage={this.onMessage}
        onPage={this.setPage}
        onLoadEnd={this.onLoadEnd}
      />
    );
  }
}

const styles = StyleSheet.create({ loading: { flex: 1, backgroundColor: AppTheme.pageColor } });
