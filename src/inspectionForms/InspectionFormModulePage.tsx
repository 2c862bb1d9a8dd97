import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { ModuleIcon } from '@/ui/icons/icons';
import { FORM_NAME } from './formName';

/** The templates by which stop and witness points are checked. */
export class InspectionFormModulePage extends Component<{ navigation: Navigation }> {
  static navigationOptions = { title: '停止点见证点' };

  private open = () => storage.pushNext(this.props.navigation, 'InspectionFormPage');

  render() {
    return (
      <View style={styles.page}>
        <Pressable
          role="button"
          style={({ pressed }) => [styles.tile, pressed && styles.pressed]}
          onPress={this.open}
        >
          <ModuleIcon name="icon_inspection_form_waterproof" size={56} />
          <Text style={styles.name}>{FORM_NAME}</Text>
        </Pressable>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { padding: AppTheme.pageMargin },
  tile: {
    width: '50%',
    padding: 16,
    alignItems: 'center',
    gap: 12,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  pressed: { opacity: 0.5 },
  name: { fontSize: 15, lineHeight: 22, textAlign: 'center', color: AppTheme.textColor },
});
