/*
 * Shows two identical tiles on a grey page, and pressing either one pushes InspectionFormPage onto
 * the navigation. Both share one fixed name and one handler, and the push carries no parameters,
 * so the next page cannot tell which tile was pressed.
 */
import { StyleSheet, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { TemplateTile } from './TemplateTile';

const NAME = '地下室防水层(涂料)见证表极限文字';

/** Holds the place of a choice of people; nothing opens it yet. */
export const InspectionFormUserSelectorPage = ({ navigation }: { navigation: Navigation }) => {
  const open = () => storage.pushNext(navigation, 'InspectionFormPage');
  return (
    <View style={styles.page}>
      <TemplateTile name={NAME} onPress={open} />
      <TemplateTile name={NAME} onPress={open} />
    </View>
  );
};

InspectionFormUserSelectorPage.navigationOptions = { title: '停止点见证点' };

const styles = StyleSheet.create({
  page: { flex: 1, padding: AppTheme.pageMargin, gap: AppTheme.pageMargin, backgroundColor: '#D8D8D8' },
});
