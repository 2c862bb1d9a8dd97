import { Component, createRef } from 'react';
import type { RouteParams } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { isWriting } from '@/forms/oneWrite';
import { takeBack } from '@/forms/takeBack';
import type { PageState } from './createState';
import type { Draft } from './Draft';
import { parseMarker } from './fieldParts';
import { StepView } from './StepView';
import { SubmitForm } from './SubmitForm';

interface Props extends React.ComponentProps<typeof SubmitForm> {
  route: { name: string; params?: RouteParams };
  pageState: PageState;
  fetchSubmitInfo(): void;
  saveSubmitPageData(fields: Draft): void;
}

/** The second step. Going back keeps its choices once they are complete. */
export class SubmitPageView extends Component<Props> {
  private form = createRef<SubmitForm>();
  private stopBack: (() => void) | null = null;

  componentDidMount() {
    const { navigation, route, fetchSubmitInfo } = this.props;
    this.stopBack = takeBack(navigation, route.name, this.goBack);
    fetchSubmitInfo();
  }

  componentWillUnmount() {
    this.stopBack?.();
  }

  private goBack = () => {
    if (isWriting()) return;
    const bill = this.form.current?.assembleParams().requestParams;
    if (bill) this.props.saveSubmitPageData({ ...bill, ...parseMarker(bill) });
    storage.goBack(this.props.navigation);
  };

  render() {
    const { pageState, fetchSubmitInfo, route: _route, saveSubmitPageData, ...form } = this.props;
    return (
      <StepView pageState={pageState} onRetry={fetchSubmitInfo}>
        <SubmitForm ref={this.form} {...form} />
      </StepView>
    );
  }
}
