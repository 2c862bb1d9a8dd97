import { StyleSheet, Text } from 'react-native';
import type { PickedFile } from '@/api/attachment';
import { AppTheme } from '@/framework/AppTheme';
import { ImageChooserView } from '@/ui/pictures/ImageChooserView';
import { KLVListRow } from '@/ui/rows/KLVListRow';

interface Props {
  title: string;
  files: PickedFile[];
  onChange(files: PickedFile[]): void;
}

/** Up to three photos under the name of what they show. */
export const FacilityPhotoRow = ({ title, files, onChange }: Props) => (
  <KLVListRow style={styles.row}>
    <Text style={styles.title}>{title}</Text>
    <ImageChooserView accessibilityLabel={title} files={files} onChange={onChange} />
  </KLVListRow>
);

const styles = StyleSheet.create({
  row: { padding: AppTheme.pageMargin, gap: 8 },
  title: { fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
});
