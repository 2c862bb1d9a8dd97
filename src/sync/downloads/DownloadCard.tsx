/*
 * Shows one download with its conditions, its progress and the buttons that fit its state. The
 * batch from the props becomes the card's own state and is replaced by each event under its
 * download key, or by a new batch from the parent. The buttons hand the current batch to the
 * download functions; the card changes nothing in it and waits for the next event to redraw.
 */
import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme, readable, tint } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import {
  type DownloadState,
  describeProblem,
  download,
  pauseDownload,
  stateOf,
  stopDownload,
} from '@/services/billDownloads/downloads';
import type { OfflineDownloadBatch } from '@/services/billDownloads/OfflineDownloadBatch';
import { StatusActionButton } from '@/ui/buttons/StatusActionButton';

interface Props {
  /** As the list read it; the card follows it from there. */
  batch: OfflineDownloadBatch;
}

/**
 * Builds the text for each state, and render picks one. With progress 3 of 20 a running download
 * reads 3/20; with progress 0 or none it is still 准备中.
 */
const describe = ({ progress, total, errMsg }: OfflineDownloadBatch): Record<DownloadState, string> => ({
  running: progress ? `${progress}/${total}` : '准备中',
  paused: '已暂停',
  interrupted: `已中断，${OfflineStateUtil.isOnLine() ? '网络恢复' : '恢复网络模式'}后自动继续`,
  failed: errMsg ?? '',
});

/** A download under way, with its progress. */
export class DownloadCard extends Component<Props, Props> {
  state = { batch: this.props.batch };
  private stopFollowing: (() => void) | null = null;

  componentDidMount() {
    const { downloadKey } = this.props.batch.params;
    // Subscribed once, under the key of the first batch. Later batches of the same card must share
    // that key, or their events would not arrive.
    this.stopFollowing = deviceEvents.on(downloadKey, batch => this.setState({ batch }));
  }

  componentDidUpdate({ batch }: Props) {
    // Compares the new prop with the previous prop, not with the state. Otherwise each event would
    // be undone at once by the older batch that the list had read.
    if (batch !== this.props.batch) this.setState({ batch: this.props.batch });
  }

  componentWillUnmount() {
    this.stopFollowing?.();
  }

  /**
   * The batch is read from the state at the moment of the tap, so these act on the newest one that
   * an event brought.
   */
  private pause = () => pauseDownload(this.state.batch);
  private stop = () => stopDownload(this.state.batch);

  /**
   * Serves both 继续 and 重试: download gets the existing batch again, with the conditions it already
   * has. Offline it stops before any request.
   */
  private goOn = async () => {
    if (!OfflineStateUtil.isOnLine()) return Toast.info('请在网络模式下缓存单据', 2);
    try {
      if (!(await download(this.state.batch))) Toast.info('您选择的条件范围内无数据', 2);
    } catch (error) {
      Toast.info(describeProblem(error), 2);
    }
  };

  private renderButton(text: string, onClick: () => void, color = AppTheme.primaryColor) {
    return (
      <StatusActionButton
        text={text}
        color={color}
        noShadow
        style={[styles.button, { borderColor: color }]}
        onClick={onClick}
      />
    );
  }

  render() {
    const { batch } = this.state;
    const state = stateOf(batch);
    // A total of 0 gives 0 instead of a division by zero. With 3 of 8 the share is 0.375: the bar
    // is 37.5% wide and the progress value is cut to 37.
    const share = batch.total > 0 ? (batch.progress ?? 0) / batch.total : 0;
    return (
      <View style={styles.card}>
        <Text style={styles.title}>{`${batch.title} ${batch.timeText}`}</Text>
        <Text style={styles.conditions}>{batch.subTitle}</Text>
        <View style={styles.track} role="progressbar" aria-valuenow={Math.trunc(share * 100)}>
          <View style={[styles.bar, { width: `${share * 100}%` }]} />
        </View>
        <View style={styles.foot}>
          <Text style={[styles.state, state === 'failed' && styles.failed]}>{describe(batch)[state]}</Text>
          {this.renderButton('取消', this.stop, AppTheme.thirdTextColor)}
          {state === 'running'
            ? this.renderButton('暂停', this.pause)
            : this.renderButton(state === 'paused' ? '继续' : '重试', this.goOn)}
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  card: { padding: 14, borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: AppTheme.lineColor },
  title: { fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
  conditions: { marginTop: 2, fontSize: 13, lineHeight: 19, color: AppTheme.thirdTextColor },
  track: {
    height: 4,
    marginTop: 12,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: tint(AppTheme.primaryColor),
  },
  bar: { height: 4, borderRadius: 2, backgroundColor: AppTheme.primaryColor },
  foot: { marginTop: 10, flexDirection: 'row', alignItems: 'center', gap: 10 },
  state: { flex: 1, fontSize: 13, lineHeight: 19, color: AppTheme.secondTextColor },
  failed: { color: readable(AppTheme.todoColor) },
  button: { height: 28, minWidth: 58 },
});
