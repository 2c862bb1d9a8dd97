import { Pressable, type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName } from '../icons/icons';
import { Badge } from '../states/Badge';

interface Props {
  text: string;
  badge?: number;
  select?: boolean;
  onClick?(): void;
  titleStyle?: StyleProp<TextStyle>;
  activeTitleStyle?: StyleProp<TextStyle>;
  /** Draws a picture after the text, and a dot in place of the count. */
  source?: IconName;
}

const UNDERLINE_PER_CHARACTER = 14;

/** What waits is called so: 待整改, 待我处理. */
const isToDo = (text: string) => text.startsWith('待');

export const BadgeTabTitle = (props: Props) => {
  const { text, badge = 0, select, onClick, titleStyle, activeTitleStyle, source } = props;
  const isMarked = select || badge > 0;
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
        <Badge count={badge} isDot={!!source} isQuiet={!isToDo(text)} style={source && styles.dot} />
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
