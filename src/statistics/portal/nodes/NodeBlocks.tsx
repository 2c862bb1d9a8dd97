/*
 * Gives pages about a step two blocks with the same padding: the head with name, mark and dates,
 * and the report from the site. The lines of the head come from NodeLines, while the mark is
 * handed in ready-made by the caller.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
import type { PlanNode } from '@/api/plan';
import { AppTheme } from '@/framework/AppTheme';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { NodeDates, NodeTitle } from './NodeLines';
import { OnlineImageView } from './OnlineImageView';

/** What heads the page of a step. */
export const NodeHead = ({ node, mark }: { node: PlanNode; mark: ReactNode }) => (
  <KLVListRow style={styles.block}>
    <NodeTitle name={node.name}>{mark}</NodeTitle>
    <NodeDates node={node} />
  </KLVListRow>
);

/**
 * Undefined, null and empty values all count as nothing told: a description without a photo shows
 * the text alone, and with neither the whole block is left out.
 */
interface ReportProps {
  description?: string | null;
  objectId?: string | null;
}

/** How it looked on site, if anybody has told. */
export const SiteReportView = ({ description, objectId }: ReportProps) =>
  description || objectId ? (
    <KLVListRow style={styles.block}>
      {!!description && <Text style={styles.text}>{description}</Text>}
      {!!objectId && <OnlineImageView objectId={objectId} style={styles.photo} />}
    </KLVListRow>
  ) : null;

const styles = StyleSheet.create({
  block: { padding: AppTheme.pageMargin, gap: 10 },
  text: { fontSize: 15, lineHeight: 23, color: AppTheme.textColor },
  photo: { width: 54, height: 54, borderRadius: 8, backgroundColor: AppTheme.pageColor },
});
