import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { ExpandableBar } from '@/ui/rows/ExpandableBar';
import { KLVListRow } from '@/ui/rows/KLVListRow';

interface Props {
  title: string;
  /** Given, there is a report to be filed. */
  clickReport?(): void;
  /** Which it is about, where those are not the chosen ones. */
  days?: string;
  children?: ReactNode;
}

/** A segment or a department of the weekly report. */
export const ReportFillSection = ({ title, clickReport, days, children }: Props) => (
  <KLVListRow>
    <ExpandableBar
      title={title}
      actionText={clickReport && ['填报', days].filter(Boolean).join(' ')}
      onHeaderAction={clickReport}
      childrenStyle={styles.content}
    >
      {children}
    </ExpandableBar>
  </KLVListRow>
);

export const nameSegment = ({ name, contractorName }: { name: string; contractorName?: string }): string =>
  contractorName ? `${name}(${contractorName})` : name;

const styles = StyleSheet.create({
  content: { paddingHorizontal: AppTheme.pageMargin, paddingBottom: 12, gap: 10 },
});
