/*
 * Draws the title of the side panel on one line, with a button that hides the panel. The hiding
 * function is passed on directly, so it runs without ModelPannel as its this.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';
import { ModelPannel } from '../preview/ModelPannel';

/** The head of what stands in the panel beside a model, with the way out. */
export const PanelTitle = ({ text }: { text: string }) => (
  <View style={styles.bar}>
    <Text numberOfLines={1} style={styles.title}>
      {text}
    </Text>
    <Pressable
      role="button"
      accessibilityLabel="关闭"
      style={styles.close}
      onPress={ModelPannel.hideModelPannel}
    >
      <Icon name="icon_model_tree_close" size={20} />
    </Pressable>
  </View>
);

/**
 * The title takes the width that the button leaves, so a long name is cut and can't push the
 * button out.
 */
const styles = StyleSheet.create({
  bar: {
    height: 54,
    paddingLeft: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: '#E9E9E9',
  },
  title: { flex: 1, fontSize: 16, fontWeight: 'bold', color: '#000000' },
  close: { width: 50, height: 54, justifyContent: 'center', alignItems: 'center' },
});
