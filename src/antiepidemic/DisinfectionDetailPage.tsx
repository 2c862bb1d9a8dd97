/*
 * Shows one disinfection record with its texts and photos. The record comes whole in the route's
 * parameters, so the page requests nothing for it. A list of titles and details becomes the rows
 * of the first card, and the photos fill a second one.
 */
import { ScrollView, StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { useColumnSize } from '@/framework/column';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { NetImagesView } from '@/ui/pictures/NetImagesView';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LabelValueRow } from '@/ui/rows/LabelValueRow';
import type { StoredDisinfection } from './lists/disinfections';

/**
 * The titles also serve as React keys, so no two rows may have the same one.
 */
const toRows = (record: StoredDisinfection): [title: string, detail: string][] => [
  ['消杀区域:', record.areaName],
  ['具体位置:', record.location],
  ['消杀时间', formatUnixtimestampSimple(record.disinfectTime)],
  ['消杀方式', record.disinfectType],
  ['操作人:', record.operatorName],
];

/** Cards have their margin outside, and the photo inside again. */
const ROOM_BESIDE = 48;

/** One photo is worth looking at; several are small until one is opened. */
const Photos = ({ files }: Pick<StoredDisinfection, 'files'>) => {
  // A square as wide as the card leaves room for: a column of 400 gives a side of 352.
  const side = useColumnSize().width - ROOM_BESIDE;
  const large = { width: side, height: side };
  // A record without files gives false here, like one with several.
  const isOne = files?.length === 1;
  // When there isn't exactly one photo, false is passed, which React Native ignores as a style.
  return <NetImagesView files={files} containerStyle={isOne && large} imageStyle={isOne && large} />;
};

/**
 * The title is attached to the component function itself, so page and options travel as one value.
 */
export const DisinfectionDetailPage = Object.assign(
  ({ route }: { route: { params: { info: StoredDisinfection } } }) => {
    const { info } = route.params;
    return (
      <ScrollView contentContainerStyle={styles.page}>
        <KLVListRow>
          {toRows(info).map(([title, detail]) => (
            <LabelValueRow key={title} title={title} detail={detail} />
          ))}
        </KLVListRow>
        <KLVListRow style={styles.photos}>
          <Text style={styles.title}>现场照片</Text>
          <Photos files={info.files} />
        </KLVListRow>
      </ScrollView>
    );
  },
  { navigationOptions: { title: '消杀记录详情' } },
);

const styles = StyleSheet.create({
  page: { paddingBottom: 24 },
  photos: { padding: AppTheme.pageMargin, gap: 8 },
  title: { fontSize: 15, lineHeight: 23, color: AppTheme.thirdTextColor },
});
