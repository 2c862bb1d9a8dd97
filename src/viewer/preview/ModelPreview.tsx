/*
 * Shows one model and connects the page with the builder of its tree. setPage gives the builder
 * its page, onLoaded the file name, and onMessage answers what the page reports before passing it
 * on.
 */
import { Component } from 'react';
import { readMessage } from '../bridge/BridgeMessage';
import type { ViewerPage } from '../bridge/viewerCommands';
import { ModelTreeBuilder } from '../trees/ModelTreeBuilder';
import { answerPage } from './answerPage';
import { PreviewContainer } from './PreviewContainer';
import type { PreviewSource } from './PreviewLoader';
import type { ViewProps } from './PreviewRequest';
import { SourcePreview } from './SourcePreview';

/** A single model with its tree. */
export class ModelPreview extends Component<ViewProps> {
  /**
   * Starts with the request's file name; onLoaded sets it again from the file's own data.
   */
  private builder = new ModelTreeBuilder(this.props.request, this.props.request.fileName);
  private page: ViewerPage | null = null;
  private address = '';

  /**
   * The handle goes to three places: this component, the builder and the owner. A null reaches
   * them too, so none keeps a page that is gone.
   */
  private setPage = (page: ViewerPage | null) => {
    this.page = page;
    this.builder.setRefWebView(page);
    this.props.onPage(page);
  };

  private onLoaded = ({ source, fileMeta }: PreviewSource) => {
    // Kept for the answers, which need to know where the page came from.
    this.address = source?.uri ?? '';
    this.builder.setFileName(fileMeta?.fileName);
  };

  private onMessage = (text: string) => {
    const { request } = this.props;
    const message = readMessage(text);
    const { page, builder, address } = this;
    // `integrateId` is covered with undefined after the spread, so a request that carries one is
    // still answered as a single model.
    if (message) answerPage(message, { ...request, integrateId: undefined, page, builder, address });
    // The floor is located after the page's message has been handed to answerPage.
    if (message?.action === 'loadDotsData') builder.locateFloor();
    // The raw text goes on even when it could not be read.
    request.onMessage?.(text);
  };

  render() {
    return (
      <PreviewContainer>
        <SourcePreview
          request={this.props.request}
          onPage={this.setPage}
          onLoaded={this.onLoaded}
          onMessage={this.onMessage}
        />
      </PreviewContainer>
    );
  }
}
