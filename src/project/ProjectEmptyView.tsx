/*
 * Fills a page that has no projects to list with an explanation, a button to create one and, if
 * the caller gives a way back, a link to put it off. It neither checks rights nor navigates: the
 * caller shows it to the right user and supplies both actions.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { Icon } from '@/ui/icons/icons';

interface Props {
  onCreate(): void;
  /** Missing where there is no page to go back to. */
  onCancel?(): void;
}

/** A tenant without projects, before somebody who may create the first. */
export const ProjectEmptyView = ({ onCreate, onCancel }: Props) => (
  <View style={styles.page}>
    <Icon name="icon_project_under_construction" size={88} weight="duotone" />
    <Text style={styles.text}>
      请先联系系统管理员创建项目，团队成员可以在新项目中展开项目的跟进、管理、模型、图纸的查看编辑等工作。
    </Text>
    <ButtonView text="创建项目" style={styles.button} onClick={onCreate} />
    {onCancel && (
      <Pressable role="button" style={styles.link} onPress={onCancel}>
        <Text style={styles.linkText}>稍后创建</Text>
      </Pressable>
    )}
  </View>
);

/**
 * The page centres its children, which would shrink the button to its text; `stretch` gives it the
 * full width.
 */
const styles = StyleSheet.create({
  page: { flex: 1, paddingTop: 72, paddingHorizontal: 32, alignItems: 'center' },
  text: { marginVertical: 24, fontSize: 15, lineHeight: 24, color: AppTheme.secondTextColor },
  button: { alignSelf: 'stretch' },
  link: { minHeight: AppTheme.touchSize, marginTop: 8, justifyContent: 'center' },
  linkText: { fontSize: 15, color: AppTheme.primaryColor },
});
