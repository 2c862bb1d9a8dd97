import { createContext, type ReactElement, useContext, useEffect, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme, readable } from '@/framework/AppTheme';
import { ShowRow } from '@/platform/keyboard';

interface Props {
  childView: ReactElement;
  showStar?: boolean;
  /** The row is empty and must not be: it is marked once the form has been refused. */
  isMissing?: boolean;
}

/** How often the form around a row was refused since it opened. */
export const Refusals = createContext(0);

/** What an empty row says that must be filled in. */
export const REQUIRED = '必填项';

let hasShownRow = false;

/** Marks a row of a form that must be filled in. Of several that are marked at once the first comes into view. */
export const RequiredStarLabel = ({ childView, showStar, isMissing }: Props) => {
  const row = useRef<View>(null);
  const showRow = useContext(ShowRow);
  const refusals = useContext(Refusals);
  const isMarked = showStar || (!!isMissing && refusals > 0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each refusal shows the first row anew.
  useEffect(() => {
    if (!isMarked || hasShownRow || !row.current) return;
    hasShownRow = true;
    setTimeout(() => {
      hasShownRow = false;
    });
    showRow(row.current);
  }, [isMarked, refusals]);
  return (
    <View ref={row} style={isMarked && styles.marked}>
      {childView}
      {isMarked && (
        <Text style={styles.star} accessibilityLabel="必填">
          *
        </Text>
      )}
    </View>
  );
};

const STAR_WIDTH = 9;

const styles = StyleSheet.create({
  marked: { paddingLeft: STAR_WIDTH, backgroundColor: AppTheme.cardColor },
  star: {
    position: 'absolute',
    left: AppTheme.pageMargin,
    top: 15,
    fontSize: 15,
    lineHeight: 20,
    color: readable(AppTheme.todoColor),
  },
});
