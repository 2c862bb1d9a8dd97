/*
 * Chooses between three faces of a download control from `progress` and `totalNum` alone, keeping
 * no state of its own. A missing number means not started, a full hundred percent means done, and
 * the rest shows the running ring, whose tap calls `stopDownload`.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '../icons/icons';
import { CircleProgressView } from './CircleProgressView';

interface Props {
  progress?: number | null;
  totalNum?: number | null;
  startDownload?(): void;
  stopDownload?(): void;
  finishText?: string;
}

/** The download button of a cacheable item: a ring with a pause mark while it runs, a note when it is done. */
export const CircleProgressBar = (props: Props) => {
  const { progress, totalNum, startDownload, stopDownload, finishText = '' } = props;
  // The loose comparison catches null and undefined but not 0, so a download that has just begun
  // at 0 already shows the ring.
  if (progress == null || totalNum == null)
    return (
      <Pressable
        role="button"
        accessibilityLabel="下载"
        style={styles.button}
        onPress={() => startDownload?.()}
      >
        <Icon name="icon_download" size={22} />
      </Pressable>
    );
  // Cutting off the fraction keeps the note back until the end: 199 of 200 gives 99.5, cut to 99,
  // and 200 of 200 gives 100.
  if (Math.trunc((100 * progress) / totalNum) === 100)
    return <Text style={styles.done}>{`${finishText} 已缓存`}</Text>;
  return (
    <Pressable role="button" accessibilityLabel="暂停" style={styles.button} onPress={() => stopDownload?.()}>
      <CircleProgressView progress={progress} totalNum={totalNum}>
        <Text style={styles.pause}>| |</Text>
      </CircleProgressView>
    </Pressable>
  );
};

const styles = StyleSheet.create({
  button: {
    minWidth: AppTheme.touchSize,
    minHeight: AppTheme.touchSize,
    justifyContent: 'center',
    alignItems: 'center',
  },
  done: { fontSize: 12, color: AppTheme.thirdTextColor },
  pause: { fontSize: 10, fontWeight: 'bold', color: AppTheme.primaryColor },
});
