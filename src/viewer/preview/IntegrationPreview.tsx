/*
 * Shows an integrated model and can change to another building without being mounted again. The
 * model lives in the state, and a tree builder is made for it; both are replaced together in
 * reload. Messages from the page are answered with a host object put together afresh from request,
 * model, selection, page and builder.
 */
import { Component, createRef } from 'react';
import { readMessage } from '../bridge/BridgeMessage';
import type { ViewerPage } from '../bridge/viewerCommands';
import { IntegrateTreeBuilder } from '../trees/IntegrateTreeBuilder';
import { answerPage } from './answerPage';
import type { PreviewSource } from './PreviewLoader';
import type { IntegratedModel, ViewProps } from './PreviewRequest';
import { SourcePreview } from './SourcePreview';

const createBuilder = ({ containerId = '', integrateId = '', buildingName }: IntegratedModel) =>
  new IntegrateTreeBuilder(containerId, integrateId, buildingName);

/** The joined models of a building. Another building comes into the same page. */
export class IntegrationPreview extends Component<ViewProps, { model: IntegratedModel }> {
  /**
   * Must stand before `builder`, whose initial value reads this state.
   */
  state = { model: this.props.request as IntegratedModel };
  private builder = createBuilder(this.state.model);
  private preview = createRef<SourcePreview>();
  private page: ViewerPage | null = null;
  /**
   * Where the page was loaded from, known once onLoaded has run; an empty text until then.
   */
  private address = '';
  /** The element that was selected last, and its file. */
  private selected: { elementId?: string; fileId?: string } = {};

  /**
   * Called from outside through a ref. The four fields are copied even when undefined, so in
   * render they cover the values of the first request and nothing of the former building shines
   * through.
   */
  reload({ containerId, integrateId, sourceId, buildingName }: IntegratedModel): void {
    const model = { containerId, integrateId, sourceId, buildingName };
    this.builder = createBuilder(model);
    // The page stays the same, so setPage need not run again; the new builder has to be given the
    // handle here.
    this.builder.setRefWebView(this.page);
    // The former element belongs to the building that is left.
    this.selected = {};
    // The load waits for the callback, because by then SourcePreview has been rendered with the
    // new model.
    this.setState({ model }, () => this.preview.current?.load());
  }

  private setPage = (page: ViewerPage | null) => {
    this.page = page;
    this.builder.setRefWebView(page);
    this.props.onPage(page);
  };

  private onLoaded = ({ source }: PreviewSource) => {
    this.address = source?.uri ?? '';
  };

  private onMessage = (text: string) => {
    const message = readMessage(text);
    const { page, builder, address } = this;
    const { request } = this.props;
    // Stored before the answer is built, so the host already carries the new selection.
    if (message?.action === 'onComponentsSelectionChanged') this.selected = message.data;
    if (message) {
      // Bound to the builder of this moment: a lookup made after a reload still searches the
      // building that the message came from.
      const findDrawingFile = (viewId: string | number) => builder.findDrawingFile(viewId);
      // Later entries win: the model covers the request, and the selected element and file cover
      // both.
      const host = {
        ...request,
        ...this.state.model,
        ...this.selected,
        page,
        builder,
        address,
        findDrawingFile,
      };
      answerPage(message, host);
    }
    // Runs for unreadable texts as well, so the request's handler sees all that the page sends.
    request.onMessage?.(text);
  };

  render() {
    return (
      <SourcePreview
        ref={this.preview}
        request={{ ...this.props.request, ...this.state.model }}
        onPage={this.setPage}
        onLoaded={this.onLoaded}
        onMessage={this.onMessage}
      />
    );
  }
}
