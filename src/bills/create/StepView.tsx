import type { ReactElement } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { LoadingView } from '@/ui/states/LoadingView';
import type { PageState } from './createState';

interface Props {
  pageState: PageState;
  onRetry(): void;
  children: ReactElement;
}

/** One step of a form, once what it needs has been loaded. */
export const StepView = ({ pageState, onRetry, children }: Props) => {
  if (pageState.loading) return <LoadingView />;
  if (!pageState.error) return children;
  return (
    <View style={styles.page}>
      <Text style={styles.text}> 加载失败</Text>
      <ButtonView text="刷新" onClick={onRetry} style={styles.button} />
    </View>
  );
};

const styles = StyleSheet.create({
  page: { flex: 1, paddingTop: 120, alignItems: 'center' },
  text: { fontSize: 16, color: AppTheme.secondTextColor },
  button: { marginTop: 20, minWidth: 132 },
});
