/*
 * Draws the card at the top of a project's page: picture, name, type and an arrow, with the whole
 * card as one button. It keeps no state and leaves the target to its caller.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { linesFor } from '@/framework/linesFor';
import type { ProjectDetail } from '@/services/projectBasics';
import { Icon } from '@/ui/icons/icons';
import { CardRow } from '@/ui/rows/CardRow';
import { EffectPicture } from './EffectPicture';

interface Props {
  project: ProjectDetail;
  onPress(): void;
}

/**
 * A project without a type name still gets its line, with nothing after the colon instead of
 * "undefined". The name may take more lines than the type, which is cut after one.
 */
export const ProjectHeaderItem = ({ project, onPress }: Props) => (
  <CardRow style={styles.card} onPress={onPress}>
    <EffectPicture project={project} style={styles.picture} />
    <View style={styles.texts}>
      <Text numberOfLines={linesFor(2)} style={styles.name}>
        {project.name}
      </Text>
      <Text numberOfLines={1} style={styles.type}>{`项目业态：${project.projectTypeName ?? ''}`}</Text>
    </View>
    <Icon name="icon_arrow_right_gray" size={16} />
  </CardRow>
);

const styles = StyleSheet.create({
  card: { marginBottom: 0, minHeight: 90, marginTop: 10, paddingVertical: 14 },
  picture: { width: 60, height: 60, borderRadius: 10 },
  texts: { flex: 1, gap: 4 },
  name: { fontSize: 17, lineHeight: 24, fontWeight: 'bold', color: AppTheme.textColor },
  type: { fontSize: 14, lineHeight: 20, color: AppTheme.thirdTextColor },
});
