import { Pressable, StyleSheet, Text, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName } from '@/ui/icons/icons';

export interface BarButton {
  /** What it does, for those who cannot see the picture. */
  label: string;
  title?: string;
  icon: IconName;
  /** Without it the button is faded: there is nothing that it could do now. */
  onPress?(): void;
}

const Button = ({ label, title, icon, onPress }: BarButton) => (
  <Pressable
    role="button"
    accessibilityLabel={label}
    aria-disabled={!onPress}
    disabled={!onPress}
    style={({ pressed }) => [styles.button, (pressed || !onPress) && styles.faded]}
    onPress={() => onPress?.()}
  >
    <Icon name={icon} size={24} color={AppTheme.textColor} />
    {title && <Text style={styles.title}>{title}</Text>}
  </Pressable>
);

/** What can be done with the selected files, below their list. */
export const DocBottomBar = ({ buttons }: { buttons: BarButton[] }) => (
  <SafeAreaInsetsContext.Consumer>
    {insets => (
      <View style={[styles.bar, { paddingBottom: insets?.bottom ?? 0 }]}>
        {buttons.map(button => (
          <Button key={button.label} {...button} />
        ))}
      </View>
    )}
  </SafeAreaInsetsContext.Consumer>
);

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    justifyContent: 'space-around',
    backgroundColor: AppTheme.cardColor,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  button: { minWidth: 64, height: 58, justifyContent: 'center', alignItems: 'center', gap: 2 },
  faded: { opacity: 0.35 },
  title: { fontSize: 12, lineHeight: 17, color: AppTheme.textColor },
});
