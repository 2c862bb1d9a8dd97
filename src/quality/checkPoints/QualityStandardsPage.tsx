import { Component } from 'react';
import type { RequestError } from '@/core/http';
import { WebView } from '@/platform/WebView';
import { getStandardsItems } from '@/services/qualityService';
import { LoadingView } from '@/ui/LoadingView';
import { LoadErrorView } from '@/ui/listParts';
import type { CheckPointParams } from './checkPointTree';
import { buildStandardsDocument } from './standardsDocument';

interface Props {
  route: { params: CheckPointParams };
}

interface State {
  html: string;
  error: RequestError | null;
}

/** What the work at a check point is measured by. */
export class QualityStandardsPage extends Component<Props, State> {
  static navigationOptions = ({ route }: Props) => ({ title: route.params.qualityCheckpointName });

  state: State = { html: '', error: null };

  componentDidMount() {
    this.load();
  }

  private load = async () => {
    const { qualityCheckpointId, qualityCheckpointName } = this.props.route.params;
    this.setState({ error: null });
    try {
      const answer = await getStandardsItems(qualityCheckpointId);
      this.setState({ html: buildStandardsDocument(qualityCheckpointName, answer?.data ?? []) });
    } catch (error) {
      this.setState({ error: error as RequestError });
    }
  };

  render() {
    const { html, error } = this.state;
    if (error) return <LoadErrorView error={error} onPress={this.load} />;
    if (!html) return <LoadingView />;
    return <WebView source={{ html }} title={this.props.route.params.qualityCheckpointName} />;
  }
}
