/*
 * Shows a single tile that leads to the list of forms by segment.
 */
import { StyleSheet, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { FORM_NAME } from './formName';
import { TemplateTile } from './TemplateTile';

/** The templates by which stop and witness points are checked. */
export const InspectionFormModulePage = ({ navigation }: { navigation: Navigation }) => (
  <View style={styles.page}>
    <TemplateTile name={FORM_NAME} onPress={() => storage.pushNext(navigation, 'InspectionFormPage')} />
  </View>
);

// Set on the function itself, since a function component has no static member for its options as
// the class pages have.
InspectionFormModulePage.navigationOptions = { title: '停止点见证点' };

const styles = StyleSheet.create({
  page: { padding: AppTheme.pageMargin },
});
