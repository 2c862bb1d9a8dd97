import { Pressable, StyleSheet, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '../icons/icons';

/** The round cross under a card that stands on the shade. */
export const CloseMark = ({ onPress }: { onPress(): void }) => (
  <Pressable role="button" accessibilityLabel="关闭" style={styles.target} onPress={onPress}>
    <View style={styles.ring}>
      <Icon name="icon_module_create_white" color="#FFFFFF" size={20} style={styles.turned} />
    </View>
  </Pressable>
);

const styles = StyleSheet.create({
  target: { alignSelf: 'center', padding: 10, marginTop: 6 },
  ring: {
    width: 36,
    height: 36,
    borderRadius: 18,
    borderWidth: 1.5,
    borderColor: '#FFFFFF',
    // What lies under the shade would shine through the cross.
    backgroundColor: AppTheme.textColor,
    justifyContent: 'center',
    alignItems: 'center',
  },
  turned: { transform: [{ rotate: '45deg' }] },
});
