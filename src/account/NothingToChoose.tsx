import { StyleSheet, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { ButtonRow } from '@/ui/buttons/ButtonRow';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { NoDataView } from '@/ui/states/NoDataView';
import { askToSignOut } from './askToSignOut';

interface Props {
  /** What there is none of, and who can help. */
  text: string;
  onReload(): void;
}

/** Where an account ends that has not been let in anywhere yet. */
export const NothingToChoose = ({ text, onReload }: Props) => (
  <View style={styles.page}>
    <NoDataView text={text} />
    <ButtonRow>
      <ButtonView type="outline" text="退出登录" onClick={askToSignOut} />
      <ButtonView text="重新加载" onClick={onReload} />
    </ButtonRow>
  </View>
);

const styles = StyleSheet.create({
  page: { paddingHorizontal: AppTheme.pageMargin + 4 },
});
