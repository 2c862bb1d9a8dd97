/*
 * Lays out the share targets in one horizontal row above a close bar. It only reports the chosen
 * target; closing the sheet and sending the picture are left to the caller.
 */
import { StyleSheet, View } from 'react-native';
import { useColumnSize } from '@/framework/column';
import { KLVGrid } from '@/ui/lists/KLVGrid';
import type { GridItem } from '@/ui/lists/KLVGridItem';
import { SheetCloseBar } from '@/ui/overlays/SheetCloseBar';
import type { ChartImage } from './saveChartImage';

export interface ShareTarget extends GridItem {
  failure: string;
  /**
   * A rejection makes the caller show `failure`.
   */
  send(image: ChartImage): Promise<void>;
}

interface Props {
  targets: ShareTarget[];
  onChoose(target: ShareTarget): void;
  onClose(): void;
}

/** Where the picture of a chart can go. */
export const ChartSharePanel = ({ targets, onChoose, onClose }: Props) => {
  const { width, height } = useColumnSize();
  const margin = width > height ? 48 : 15;
  // Four and a half items fill the row: a column 375 wide and taller than that gives 345 * 2 / 9,
  // about 77. From 390 on the limit of 80 holds.
  const itemWidth = Math.min(80, ((width - 2 * margin) * 2) / 9);
  return (
    <View>
      <View style={{ paddingHorizontal: margin, paddingVertical: 12 }}>
        <KLVGrid
          horizontal
          data={targets}
          iconSize={60}
          itemStyle={{ width: itemWidth }}
          textStyle={styles.name}
          onPress={onChoose}
        />
      </View>
      <SheetCloseBar onPress={onClose} />
    </View>
  );
};

const styles = StyleSheet.create({ name: { fontSize: 12 } });
