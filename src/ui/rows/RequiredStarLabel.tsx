import type { ReactElement } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  childView: ReactElement;
  showStar?: boolean;
}

/** Marks a row of a form that must be filled in. */
export const RequiredStarLabel = ({ childView, showStar }: Props) => (
  <View style={showStar && styles.marked}>
    {childView}
    {showStar && (
      <Text style={styles.star} accessibilityLabel="必填">
        *
      </Text>
    )}
  </View>
);

const STAR_WIDTH = 9;

const styles = StyleSheet.create({
  marked: { paddingLeft: STAR_WIDTH, backgroundColor: AppTheme.cardColor },
  star: {
    position: 'absolute',
    left: AppTheme.pageMargin,
    top: 15,
    fontSize: 15,
    lineHeight: 20,
    color: AppTheme.todoColor,
  },
});
