/*
 * Renders a titled photo chooser as a list row and marks it when a required photo is missing. It
 * keeps no state: the files belong to the caller, and a change goes up through onChange and has to
 * come back as new props.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { PickedFile } from '@/api/attachment';
import { AppTheme } from '@/framework/AppTheme';
import { ImageChooserView } from '@/ui/pictures/ImageChooserView';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { REQUIRED, RequiredStarLabel } from '@/ui/rows/RequiredStarLabel';

interface Props {
  title: string;
  files: PickedFile[];
  onChange(files: PickedFile[]): void;
}

/** Up to three photos under the name of what they show. */
export const FacilityPhotoRow = ({ title, files, onChange }: Props) => {
  const photos = (
    <View style={styles.row}>
      <Text style={styles.title}>{title}</Text>
      <ImageChooserView accessibilityLabel={title} files={files} onChange={onChange} />
    </View>
  );
  // Whether photos are required is told by the title alone: it must contain the REQUIRED mark.
  // Such a title with no files counts as missing; one file is enough to end that, and a title
  // without the mark is never missing.
  return (
    <KLVListRow>
      <RequiredStarLabel isMissing={files.length === 0 && title.includes(REQUIRED)} childView={photos} />
    </KLVListRow>
  );
};

const styles = StyleSheet.create({
  row: { padding: AppTheme.pageMargin, gap: 8 },
  title: { fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
});
