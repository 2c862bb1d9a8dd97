/*
 * Loads the standards of one check point, turns them into an HTML document and shows it in a web
 * view. The id in the route params serves the request, the name serves both the page title and the
 * document.
 */
import { Component } from 'react';
import { WebView } from '@/platform/WebView';
import { getStandardsItems } from '@/services/qualityService';
import { Loaded } from '@/ui/states/Loaded';
import { buildStandardsDocument } from './buildStandardsDocument';
import type { CheckPointParams } from './checkPointTree';

interface Props {
  route: { params: CheckPointParams };
}

/** What the work at a check point is measured by. */
export class QualityStandardsPage extends Component<Props> {
  static navigationOptions = ({ route }: Props) => ({ title: route.params.qualityCheckpointName });

  /**
   * An answer without data becomes an empty list, so a document with the name is still built. A
   * failed request rejects and is left to Loaded.
   */
  private fetchDocument = async () => {
    const { qualityCheckpointId, qualityCheckpointName } = this.props.route.params;
    const answer = await getStandardsItems(qualityCheckpointId);
    return buildStandardsDocument(qualityCheckpointName, answer?.data ?? []);
  };

  render() {
    const title = this.props.route.params.qualityCheckpointName;
    return (
      <Loaded fetchData={this.fetchDocument} render={html => <WebView source={{ html }} title={title} />} />
    );
  }
}
