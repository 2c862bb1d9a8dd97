/*
 * Shows the form of the second step inside a StepView, which gets the page state and the fetch as
 * its retry. Mounting subscribes to the removal of the page and then asks for the units. When the
 * page is about to go, the choices are read through the form's ref and patched into the draft.
 */
import { Component, createRef } from 'react';
import type { RouteParams } from '@/core/Navigation';
import { isWriting } from '@/forms/oneWrite';
import type { PageState } from './createState';
import type { Draft } from './Draft';
import { parseMarker } from './fieldParts';
import { StepView } from './StepView';
import { SubmitForm } from './SubmitForm';

interface Props extends Omit<React.ComponentProps<typeof SubmitForm>, 'onChosen'> {
  route: { name: string; params?: RouteParams };
  pageState: PageState;
  fetchSubmitInfo(): void;
  saveSubmitPageData(fields: Draft): void;
}

/** The second step. Going back keeps its choices once they are complete. */
export class SubmitPageView extends Component<Props> {
  private form = createRef<SubmitForm>();
  private stopListening: (() => void) | undefined;

  componentDidMount() {
    const { navigation, fetchSubmitInfo } = this.props;
    this.stopListening = navigation.addListener('beforeRemove', this.keepChoices);
    fetchSubmitInfo();
  }

  componentWillUnmount() {
    this.stopListening?.();
  }

  /**
   * An arrow property keeps its this when handed over as a listener. The parsed marker is spread
   * last, so that it replaces the texts in the assembled bill.
   */
  private keepChoices = () => {
    const bill = this.form.current?.assembleParams().requestParams;
    if (bill && !isWriting()) this.props.saveSubmitPageData({ ...bill, ...parseMarker(bill) });
  };

  render() {
    const { pageState, fetchSubmitInfo, route: _route, saveSubmitPageData, ...form } = this.props;
    return (
      <StepView pageState={pageState} onRetry={fetchSubmitInfo}>
        <SubmitForm ref={this.form} {...form} onChosen={chosen => saveSubmitPageData({ chosen })} />
      </StepView>
    );
  }
}
