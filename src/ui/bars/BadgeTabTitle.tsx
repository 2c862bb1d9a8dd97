/*
 * Draws one tab title: the text, an optional picture or count beside it, and an underline that
 * shows through its opacity while the tab is selected. It keeps no state; selection, count and
 * press handler come from the parent. A picture changes how the count is shown: the badge becomes
 * a dot laid over the title's corner, outside the row's layout, instead of a number in it.
 */
import { Pressable, type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName } from '../icons/icons';
import { Badge } from '../states/Badge';

interface Props {
  text: string;
  /** Has its room before it is known: a tab must not move away under the finger. */
  badge?: number;
  select?: boolean;
  onClick?(): void;
  titleStyle?: StyleProp<TextStyle>;
  activeTitleStyle?: StyleProp<TextStyle>;
  /** Draws a picture after the text, and a dot in place of the count. */
  source?: IconName;
}

/**
 * Gives the underline its width without measuring the text: 待整改 has 3 characters, so 3 * 14 = 42.
 * It matches the font size in the styles below and does not follow another size in titleStyle.
 */
const UNDERLINE_PER_CHARACTER = 14;

/** What waits is called so: 待整改, 待我处理. */
const isToDo = (text: string) => text.startsWith('待');

export const BadgeTabTitle = (props: Props) => {
  const { text, badge, select, onClick, titleStyle, activeTitleStyle, source } = props;
  // Colours the picture alone; a badge of 0 leaves it in the draft colour unless the tab is
  // selected.
  const isMarked = select || !!badge;
  return (
    <Pressable
      role={onClick && 'tab'}
      aria-selected={select}
      disabled={!onClick}
      style={styles.tab}
      onPress={() => onClick?.()}
    >
      <View style={styles.title}>
        <Text style={[styles.text, select ? [styles.active, activeTitleStyle] : titleStyle]}>{text}</Text>
        {source && (
          <Icon name={source} size={15} color={isMarked ? AppTheme.primaryColor : AppTheme.draftColor} />
        )}
        {source ? (
          <Badge isDot count={badge} style={styles.dot} />
        ) : (
          badge !== undefined && (
            <View style={styles.count}>
              <Badge count={badge} isQuiet={!isToDo(text)} />
            </View>
          )
        )}
      </View>
      <View
        style={[styles.line, { width: text.length * UNDERLINE_PER_CHARACTER, opacity: select ? 1 : 0 }]}
      />
    </Pressable>
  );
};

const styles = StyleSheet.create({
  tab: { minHeight: AppTheme.touchSize, paddingHorizontal: 8, justifyContent: 'center' },
  title: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { fontSize: 14, color: AppTheme.secondTextColor },
  active: { color: AppTheme.primaryColor, fontWeight: 'bold' },
  count: { minWidth: 18 },
  dot: { position: 'absolute', top: -2, right: -6, backgroundColor: AppTheme.primaryColor },
  line: {
    position: 'absolute',
    bottom: 0,
    left: 8,
    height: 3,
    borderRadius: 2,
    backgroundColor: AppTheme.primaryColor,
  },
});
