/*
 * Shows one model or drawing as a row that opens it and, where the kind of file fits, a circle
 * that starts or stops the download of its package. Progress arrives as device events named after
 * the package key; on mounting, the row also reads the stored state, so that it needn't wait for
 * the next event. Both ways end in the same handler, which turns the stored texts into a
 * percentage.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { DownloadingRecordTable } from '@/offline/DownloadingRecordTable';
import { packageKey } from '@/offline/models/ModelFile';
import type { ModelDownloadState } from '@/offline/models/PackageTable';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import type { DocFileItem } from '@/services/documents/docsListService';
import { findFileKind } from '@/services/documents/findFileKind';
import { isPackageRunning, ModelDownloader } from '@/services/models/ModelDownloader';
import { managerOf, type PackageBatch, type PackageType } from '@/services/models/PackageProgress';
import { downloadOnWifi } from '@/services/models/packagesOnWifi';
import { Icon } from '@/ui/icons/icons';
import { NotWifiOverLay } from '@/ui/offlineMode/NotWifiOverLay';
import { CircleProgressBar } from '@/ui/states/CircleProgressBar';

interface Props {
  type: PackageType;
  file: DocFileItem;
  versionId: Id;
  onOpen(): void;
}

interface State {
  /** In percent; null for a file that is not on the device. */
  progress: number | null;
  /**
   * Each report replaces this, so one without the field takes the waiting note away.
   */
  waitsForWifi?: boolean;
}

/**
 * The numbers come as texts; total and done may be missing, as in the report made here for a
 * package that waits for wifi.
 */
type Progress = Partial<Pick<ModelDownloadState, 'total' | 'done'>> & {
  progress: string | null;
  waitsForWifi?: boolean;
};

/** Until the package is unpacked it cannot be opened, though every byte is there. */
const toPercent = ({ progress, total, done }: Progress): number | null => {
  if (done === 'true') return 100;
  // A progress of '50' with a total of '200' gives 25; '200' gives 100 but is held at 99 until
  // done is 'true'. A total that is missing, zero or not a number counts as 100, so the progress
  // is then read as a percentage.
  return progress === null ? null : Math.min(99, (100 * Number(progress)) / (Number(total) || 100));
};

/** A model or drawing, with the button that brings its package to the device. */
export class PackageRow extends Component<Props, State> {
  state: State = { progress: null };
  private stopFollowing: (() => void) | null = null;
  /**
   * The queries of componentDidMount can outlast the row; this keeps a late answer from setting
   * its state.
   */
  private isGone = false;
  private downloader = new ModelDownloader(this.props.type);

  /**
   * Events, stored states and waiting batches are all looked up under this key. The subscription
   * is made once, on mounting, so another file or version needs a new row.
   */
  private get key(): string {
    const { file, versionId } = this.props;
    return packageKey(file.fileId, versionId, file.versionIndex);
  }

  async componentDidMount() {
    // Listening starts before the queries, so that no event is missed while they run.
    this.stopFollowing = deviceEvents.on(this.key, this.follow);
    const known = await managerOf(this.props.type).queryByKey(this.key);
    // A stored state counts if it is done or its download is running now. Otherwise the row looks
    // for a batch that waits for wifi, and without one the progress stays null.
    const isThere = known?.done === 'true' || isPackageRunning(this.key);
    if (known && isThere) return this.follow(known);
    const [batch] = await new DownloadingRecordTable().getRecordByKey<PackageBatch>(this.key);
    if (batch?.waitsForWifi) this.follow({ progress: null, waitsForWifi: true });
  }

  componentWillUnmount() {
    this.isGone = true;
    this.stopFollowing?.();
  }

  private follow = (state: Progress) => {
    if (!this.isGone) this.setState({ progress: toPercent(state), waitsForWifi: state.waitsForWifi });
  };

  private start = () => {
    if (!OfflineStateUtil.isOnLine()) return Toast.info('请在网络模式下缓存', 2);
    const { type, file, versionId } = this.props;
    // Wrapped in a function, so that nothing is fetched before the overlay calls it. The overlay
    // gets the download over wifi in the same way, and a third callback that does nothing.
    const download = () => this.downloader.downloadSingleItem(file, versionId);
    NotWifiOverLay.show(
      download,
      () => downloadOnWifi(type, file, versionId),
      () => undefined,
    );
  };

  private stop = () => this.downloader.stopDownload([this.props.file], this.props.versionId);

  render() {
    const { file, type, onOpen } = this.props;
    // A document among the drawings opens with the server only.
    const opensOffline = findFileKind(file.name) === (type === 'model' ? 'model' : 'drawing');
    return (
      <View style={styles.row}>
        <Pressable
          role="button"
          style={({ pressed }) => [styles.main, pressed && styles.pressed]}
          onPress={onOpen}
        >
          <Icon
            name={type === 'model' ? 'icon_tab_model' : 'icon_tab_drawing'}
            color={AppTheme.primaryColor}
          />
          <View style={styles.texts}>
            <Text style={styles.name}>{file.name}</Text>
            {this.state.waitsForWifi && <Text style={styles.waiting}>已暂停，wifi下自动缓存</Text>}
          </View>
        </Pressable>
        {opensOffline && (
          <CircleProgressBar
            progress={this.state.progress}
            totalNum={100}
            startDownload={this.start}
            stopDownload={this.stop}
          />
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  row: {
    minHeight: 60,
    paddingHorizontal: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    backgroundColor: AppTheme.cardColor,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.lineColor,
  },
  main: { flex: 1, minHeight: 60, paddingVertical: 8, flexDirection: 'row', alignItems: 'center', gap: 12 },
  pressed: { opacity: 0.6 },
  texts: { flex: 1 },
  name: { fontSize: 16, lineHeight: 22, color: AppTheme.textColor },
  waiting: { fontSize: 13, lineHeight: 19, color: AppTheme.thirdTextColor },
});
