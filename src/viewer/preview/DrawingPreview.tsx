/*
 * Shows a drawing and gives it its saved markup when the page asks for it. The page handle arrives
 * through setPage and is kept for that answer; messages then travel on to the request's own
 * handler.
 */
import { Component } from 'react';
import { readMessage } from '../bridge/BridgeMessage';
import { type ViewerPage, viewerCommands } from '../bridge/viewerCommands';
import { PreviewContainer } from './PreviewContainer';
import type { ViewProps } from './PreviewRequest';
import { SourcePreview } from './SourcePreview';

export class DrawingPreview extends Component<ViewProps> {
  private page: ViewerPage | null = null;

  /**
   * Kept here for the markup and passed up, so that the owner can send commands as well.
   */
  private setPage = (page: ViewerPage | null) => {
    this.page = page;
    this.props.onPage(page);
  };

  private onMessage = (text: string) => {
    const { xdata, onMessage } = this.props.request;
    const message = readMessage(text);
    // The markup waits for the page's own request. Without `xdata` the command is still sent, with
    // no argument.
    if (message?.action === 'loadMarkup') this.page?.inject(viewerCommands.loadDrawingMarkup(xdata));
    // The raw text is passed on, but not when readMessage could make nothing of it.
    if (message) onMessage?.(text);
  };

  render() {
    return (
      <PreviewContainer>
        <SourcePreview request={this.props.request} onPage={this.setPage} onMessage={this.onMessage} />
      </PreviewContainer>
    );
  }
}
