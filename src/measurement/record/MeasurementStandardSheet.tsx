/*
 * Shows the pass criterion, the description and the pictures of an item in a sheet over the page.
 * `show` builds the content once from the item it is given, so an open sheet does not follow later
 * changes. The button and the pictures share one `close`.
 */
import { Dimensions, ScrollView, StyleSheet, Text, View } from 'react-native';
import type { MeasurementItemDetail } from '@/api/measurement';
import { AppTheme } from '@/framework/AppTheme';
import { IconButton } from '@/ui/buttons/IconButton';
import { KLVActionSheet } from '@/ui/overlays/KLVActionSheet';
import { NetImagesView } from '@/ui/pictures/NetImagesView';
import { toStandardText } from '../judge/toStandardText';

/**
 * A missing or empty text leaves the title alone, which the heading above the pictures relies on.
 */
const Part = ({ title, text }: { title: string; text?: string }) => (
  <View>
    <Text style={styles.label}>{title}</Text>
    {!!text && <Text style={styles.text}>{text}</Text>}
  </View>
);

/** How an item is to be measured, without leaving its form. */
export const MeasurementStandardSheet = {
  show(item: MeasurementItemDetail): void {
    const { description } = item;
    const files = item.files ?? [];
    // Reads `sheet` when it is called, not here; a call before the next statement has finished
    // would throw.
    const close = () => KLVActionSheet.close(sheet);
    // The limit is two thirds of the window height at this moment, such as 600 of 900.
    const sheet = KLVActionSheet.show(
      <View style={{ maxHeight: (Dimensions.get('window').height * 2) / 3 }}>
        <Text style={styles.title}>标准说明</Text>
        <ScrollView contentContainerStyle={styles.content}>
          <Part title="合格标准：" text={toStandardText(item)} />
          <Part title="标准说明：" text={description} />
          {files.length > 0 && (
            <View>
              <Part title="示意图：" />
              <NetImagesView files={files} onOpen={close} />
            </View>
          )}
        </ScrollView>
        <IconButton
          icon="icon_model_tree_close"
          size={20}
          label="关闭"
          style={styles.close}
          onPress={close}
        />
      </View>,
    );
  },
};

const styles = StyleSheet.create({
  title: {
    paddingTop: 16,
    fontSize: 17,
    fontWeight: 'bold',
    textAlign: 'center',
    color: AppTheme.textColor,
  },
  close: { position: 'absolute', top: 4, right: 4 },
  content: { padding: 16, gap: 14 },
  label: { fontSize: 14, color: AppTheme.secondTextColor },
  text: { paddingTop: 2, fontSize: 16, lineHeight: 24, color: AppTheme.textColor },
});
