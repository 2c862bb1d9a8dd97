/*
 * Lays out one step of the internal plan as a row that opens its detail page with a copy of the
 * step. The list passes a table of marks, in which the row looks up its node's state; a state
 * without an entry gets no tag.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { InternalNode } from '@/api/plan';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { CardRow } from '@/ui/rows/CardRow';
import { NodeTitle } from './NodeLines';
import { NodeTag } from './NodeTag';
import type { NodeMarks } from './nodeStates';

interface Props {
  node: InternalNode;
  marks: NodeMarks;
  showsScore?: boolean;
}

/**
 * A score of 0 is shown as 0分, while null, undefined and negative values such as -1 show nothing.
 * The explicit comparisons matter, as a plain truth test would drop the 0.
 */
const Score = ({ state, actualScore }: InternalNode) =>
  actualScore !== undefined && actualScore !== null && actualScore >= 0 ? (
    <Text style={styles.unit}>
      <Text style={[styles.score, state === 'UNFINISHED' && styles.overdue]}>{actualScore}</Text>分
    </Text>
  ) : null;

/** A step in a list that only informs. */
export const NodeRow = ({ node, marks, showsScore }: Props) => (
  <CardRow style={styles.row} onPress={() => storage.pushNext(null, 'InternalNodeDetailPage', { ...node })}>
    <View style={styles.title}>
      <NodeTitle name={node.name} />
    </View>
    <NodeTag mark={marks[node.state]} />
    {showsScore && <Score {...node} />}
  </CardRow>
);

const styles = StyleSheet.create({
  row: { paddingHorizontal: 12, gap: 10 },
  title: { flex: 1 },
  unit: { minWidth: 42, fontSize: 13, textAlign: 'right', color: AppTheme.thirdTextColor },
  score: { fontSize: 18, fontWeight: 'bold', color: AppTheme.textColor },
  overdue: { color: '#DB0029' },
});
