import { Component, createRef } from 'react';
import type { ViewerPage } from '../bridge/viewerCommands';
import { convertPreviewType } from './convertPreviewType';
import { DrawingPreview } from './DrawingPreview';
import { IntegrationPreview } from './IntegrationPreview';
import { ModelPreview } from './ModelPreview';
import type { IntegratedModel, PreviewRequest } from './PreviewRequest';
import { SourcePreview } from './SourcePreview';

/** Shows a model, a drawing or a document, whichever way fits it. */
export class PreviewComponent extends Component<PreviewRequest> {
  private integration = createRef<IntegrationPreview>();
  private page: ViewerPage | null = null;

  /** Shows the joined models of another building; other previews stay as they are. */
  reload(model: IntegratedModel): void {
    this.integration.current?.reload(model);
  }

  /** Runs a command in the page, once there is one. */
  injectScript(script: string): void {
    this.page?.inject(script);
  }

  private setPage = (page: ViewerPage | null) => {
    this.page = page;
  };

  render() {
    const type = convertPreviewType(this.props.type, this.props.fileName);
    const view = { request: { ...this.props, type }, onPage: this.setPage };
    switch (type) {
      case 'model':
      case 'relevant_model':
        return <ModelPreview {...view} />;
      case 'drawing':
      case 'relevant_drawing':
        return <DrawingPreview {...view} />;
      case 'integration':
        return <IntegrationPreview ref={this.integration} {...view} />;
      default:
        return <SourcePreview {...view} />;
    }
  }
}
