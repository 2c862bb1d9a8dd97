/*
 * Sums up one stored download: its period, the time it was made, the number of records and, for
 * features with states, the conditions that were asked for. All of it comes from the props, and
 * parts without content are left out. A note about photos that could not be fetched closes the
 * card if the batch counts some.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme, readable, tint } from '@/framework/AppTheme';
import { toQcStateShow } from '@/framework/billStates';
import type { OfflineDownloadBatch } from '@/services/billDownloads/OfflineDownloadBatch';
import { Card } from '@/ui/Card';
import type { DownloadFeature } from './DownloadFeature';

/**
 * The empty state stands for all, so [''] becomes a single chip.
 */
const toStateText = (qcState: string) => (qcState ? toQcStateShow(qcState) : '全部');

/**
 * Without texts the whole line goes, so no label stands alone. The texts are also the keys and
 * must differ within a line.
 */
const Chips = ({ label, texts = [] }: { label?: string; texts?: string[] }) =>
  texts.length === 0 ? null : (
    <View style={styles.line}>
      {label && <Text style={styles.label}>{`${label} : `}</Text>}
      {texts.map(text => (
        <Text key={text} style={styles.chip}>
          {text}
        </Text>
      ))}
    </View>
  );

interface Props {
  feature: DownloadFeature;
  batch: OfflineDownloadBatch;
}

/** A download that has come to its end, with what was asked for. */
export const RecordCard = ({ feature, batch }: Props) => {
  const { timeText, downloadTime, size, typeText, qcState, sourceText, missingPhotos } = batch;
  // For a feature without types, buildBatch sets neither typeText nor sourceText. The states are
  // then the only line and need no label to tell them apart.
  const hasLabels = !!feature.types;
  // The double negations below turn an empty timeText or a missingPhotos of 0 into false, since
  // React Native takes no bare text or number directly in a View.
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <View style={styles.times}>
          {!!timeText && <Text style={styles.period}>{timeText}</Text>}
          <Text style={styles.time}>{`缓存时间：${downloadTime}`}</Text>
        </View>
        <Text style={styles.size}>{`${size}条`}</Text>
      </View>
      {feature.states && (
        <View style={styles.conditions}>
          <Chips label="单据类型" texts={typeText} />
          <Chips label={hasLabels ? '单据状态' : undefined} texts={qcState?.map(toStateText)} />
          <Chips label="单据来源" texts={sourceText} />
        </View>
      )}
      {!!missingPhotos && (
        <Text style={styles.missing}>{`${missingPhotos}张图片未能下载，再次缓存即可补齐`}</Text>
      )}
    </Card>
  );
};

/**
 * The chips are Texts with a background of their own, which iOS clips to the rounded corners only
 * with overflow hidden.
 */
const styles = StyleSheet.create({
  card: {
    padding: 14,
    gap: 12,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  times: { flex: 1, gap: 4 },
  period: { fontSize: 16, lineHeight: 23, fontWeight: '600', color: AppTheme.textColor },
  time: { fontSize: 13, lineHeight: 19, color: AppTheme.thirdTextColor },
  size: { fontSize: 16, color: AppTheme.textColor },
  conditions: {
    paddingTop: 12,
    gap: 8,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  label: { fontSize: 13, lineHeight: 19, color: AppTheme.secondTextColor },
  chip: {
    paddingVertical: 3,
    paddingHorizontal: 8,
    borderRadius: 6,
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 16,
    color: readable(AppTheme.primaryColor),
    backgroundColor: tint(AppTheme.primaryColor),
  },
  missing: { fontSize: 13, lineHeight: 19, color: readable(AppTheme.reviewColor) },
});
