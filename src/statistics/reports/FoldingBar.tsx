/*
 * Draws a title with an optional icon as the header of an ExpandableBar, and puts the children
 * inside it. The depth only changes the look: indent and top line for inner folds, larger bold
 * text for the outermost.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { linesFor } from '@/framework/linesFor';
import { Icon, type IconName } from '@/ui/icons/icons';
import { ExpandableBar } from '@/ui/rows/ExpandableBar';

/**
 * expand and onExpand are not read here; they reach ExpandableBar through the rest props, so this
 * component keeps no open state of its own.
 */
interface Props {
  title: string;
  /** How deep it lies under others. */
  level?: number;
  icon?: IconName;
  expand?: boolean;
  onExpand?(open: boolean): void;
  children?: ReactNode;
}

/** One fold in the tree of projects, stages and segments. */
export const FoldingBar = ({ title, level = 0, icon, children, ...fold }: Props) => (
  <ExpandableBar
    {...fold}
    headerStyle={level > 0 && { paddingLeft: level * 12, ...styles.inner }}
    title={
      <View style={styles.title}>
        {icon && <Icon name={icon} size={20} />}
        <Text numberOfLines={linesFor(2)} style={[styles.text, level === 0 && styles.top]}>
          {title}
        </Text>
      </View>
    }
  >
    {children}
  </ExpandableBar>
);

/**
 * Level 0 gets no header style, while level 2 is indented by 24. In the text's style list top
 * stands after text and so overrides its size.
 */
const styles = StyleSheet.create({
  inner: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: AppTheme.lineColor },
  title: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flexShrink: 1, fontSize: 15, lineHeight: 22, color: AppTheme.textColor },
  top: { fontSize: 16, lineHeight: 23, fontWeight: 'bold' },
});
