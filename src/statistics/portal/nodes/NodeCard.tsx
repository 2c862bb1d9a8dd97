import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import type { PlanNode } from '@/api/plan';
import { AppTheme } from '@/framework/AppTheme';
import { Card } from '@/ui/Card';
import { NodeDates, NodeTitle } from './NodeLines';
import { OnlineImageView } from './OnlineImageView';

interface Props {
  node: PlanNode;
  /** Of the photo from the site. */
  objectId?: string | null;
  /** Stands behind the name. */
  mark: ReactNode;
  onPress(): void;
  /** Only for those who may change the photo; for others it is no way to the step either. */
  onPressPhoto?(): void;
  /** The bar with what can be done. */
  children?: ReactNode;
}

/** A step that somebody has to work on. */
export const NodeCard = ({ node, objectId, mark, onPress, onPressPhoto, children }: Props) => (
  <Card style={styles.card} onPress={onPress}>
    <View style={styles.body}>
      <NodeTitle name={node.name} onPress={onPress}>
        {mark}
      </NodeTitle>
      <View style={styles.row}>
        <Pressable
          role={onPressPhoto && 'button'}
          accessibilityLabel={`${node.name}的现场照片`}
          onPress={() => onPressPhoto?.()}
        >
          <OnlineImageView
            objectId={objectId}
            missing={onPressPhoto && 'icon_add_picture'}
            style={styles.photo}
          />
        </Pressable>
        <NodeDates node={node} />
      </View>
    </View>
    {children}
  </Card>
);

const styles = StyleSheet.create({
  card: {
    marginTop: 0,
    marginBottom: 10,
  },
  body: { padding: 12, gap: 10 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  photo: { width: 54, height: 54, borderRadius: 8, backgroundColor: AppTheme.pageColor },
});
