import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { ButtonView } from '@/ui/buttons/ButtonView';
import type { PullControl } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';

interface Props {
  refreshControl?: PullControl;
  /** What stands in place of the parts while there are none, and the way to the first. */
  empty: { text: string; action: string; onPress(): void };
  children: ReactNode[];
}

/** The buildings or segments of a project. */
export const PartList = ({ refreshControl, empty, children }: Props) => (
  <ScrollView style={styles.page} contentContainerStyle={styles.content} refreshControl={refreshControl}>
    {children.length === 0 ? (
      <View>
        <NoDataView text={empty.text} />
        <ButtonView text={empty.action} style={styles.button} onClick={empty.onPress} />
      </View>
    ) : (
      children
    )}
  </ScrollView>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 24 },
  button: { marginHorizontal: 60 },
});
