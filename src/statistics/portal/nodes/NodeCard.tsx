import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import type { PlanNode } from '@/api/plan';
import { AppTheme } from '@/framework/AppTheme';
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
  // Not one element for those who listen to the screen: they could not reach its buttons.
  <Pressable
    accessible={false}
    style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    onPress={onPress}
  >
    <View style={styles.body}>
      <NodeTitle name={node.name}>{mark}</NodeTitle>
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
  </Pressable>
);

const styles = StyleSheet.create({
  card: {
    marginHorizontal: AppTheme.pageMargin,
    marginBottom: 10,
    borderRadius: AppTheme.cardRadius,
    overflow: 'hidden',
    backgroundColor: AppTheme.cardColor,
  },
  pressed: { opacity: 0.6 },
  body: { padding: 12, gap: 10 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  photo: { width: 54, height: 54, borderRadius: 8, backgroundColor: AppTheme.pageColor },
});
