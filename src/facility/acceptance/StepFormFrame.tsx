import { Component, type ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
import { type FacilityAcceptanceInfo, getFacilityDetail } from '@/api/facility';
import type { Id } from '@/core/billTypes';
import type { NamedInput } from '@/core/openInput';
import { storage } from '@/core/storage';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { AppTheme } from '@/framework/AppTheme';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { Loaded } from '@/ui/states/Loaded';
import type { SectionRow } from './billSections';
import { FacilityDetailDrawer } from './FacilityDetailDrawer';
import { SectionRows } from './SectionRows';

interface Props {
  billId: Id;
  /** The user has begun to fill in the form. */
  hasInput: boolean;
  keep(): NamedInput;
  /** What has to be known of the bill for this step, in groups with their titles. */
  toFacts(info: FacilityAcceptanceInfo): [title: string, rows: SectionRow[]][];
  buttons: ReactNode;
  children: ReactNode;
}

/** What the forms of all steps share. The user need not wait for the bill: the form works without it. */
export class StepFormFrame extends Component<Props, { info?: FacilityAcceptanceInfo }> {
  state: { info?: FacilityAcceptanceInfo } = {};

  private fetchData = async () => (await getFacilityDetail(storage.loadProject(), this.props.billId)).data;

  private renderFacts = (info: FacilityAcceptanceInfo) =>
    this.props.toFacts(info).map(([title, rows]) => (
      <KLVListRow key={title}>
        <Text style={styles.title}>{title}</Text>
        <SectionRows rows={rows} />
      </KLVListRow>
    ));

  render() {
    const { hasInput, keep, children, buttons } = this.props;
    const { info } = this.state;
    return (
      <FormPage hasInput={hasInput} keep={keep} footer={<FormFooter>{buttons}</FormFooter>}>
        <Loaded
          isPart
          fetchData={this.fetchData}
          onLoaded={loaded => this.setState({ info: loaded })}
          render={this.renderFacts}
        />
        {children}
        {info && <FacilityDetailDrawer info={info} />}
      </FormPage>
    );
  }
}

const styles = StyleSheet.create({
  title: {
    paddingTop: 12,
    paddingHorizontal: AppTheme.pageMargin,
    fontSize: 16,
    lineHeight: 23,
    fontWeight: 'bold',
    color: AppTheme.textColor,
  },
});
