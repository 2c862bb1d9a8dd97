import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { InternalNode } from '@/api/plan';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { NodeTitle } from './NodeLines';
import { NodeTag } from './NodeTag';
import type { NodeMarks } from './nodeStates';

interface Props {
  node: InternalNode;
  marks: NodeMarks;
  showsScore?: boolean;
}

const Score = ({ state, actualScore }: InternalNode) =>
  actualScore !== undefined && actualScore !== null && actualScore >= 0 ? (
    <Text style={styles.unit}>
      <Text style={[styles.score, state === 'UNFINISHED' && styles.overdue]}>{actualScore}</Text>分
    </Text>
  ) : null;

/** A step in a list that only informs. */
export const NodeRow = ({ node, marks, showsScore }: Props) => (
  <Pressable
    role="button"
    style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    onPress={() => storage.pushNext(null, 'InternalNodeDetailPage', { ...node })}
  >
    <View style={styles.title}>
      <NodeTitle name={node.name} />
    </View>
    <NodeTag mark={marks[node.state]} />
    {showsScore && <Score {...node} />}
  </Pressable>
);

const styles = StyleSheet.create({
  row: {
    minHeight: AppTheme.rowHeight,
    marginHorizontal: AppTheme.pageMargin,
    marginBottom: 8,
    paddingVertical: 10,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  pressed: { opacity: 0.6 },
  title: { flex: 1 },
  unit: { minWidth: 42, fontSize: 13, textAlign: 'right', color: AppTheme.thirdTextColor },
  score: { fontSize: 18, fontWeight: 'bold', color: '#333333' },
  overdue: { color: '#DB0029' },
});
