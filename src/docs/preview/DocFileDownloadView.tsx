/*
 * Shows a file's name and size and offers to download it, to open the copy on the phone or to open
 * an older one. On mount it subscribes to transfer events, picks up a transfer already under way,
 * looks for a local copy and asks the server for the newest revision. The state ties these
 * together: the revision decides which copy is looked for, and the transfer key decides which
 * events count. A finished transfer comes back through onTransfer, which stores the path and opens
 * the file at once.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { describeLoadFailure } from '@/forms/describeLoadFailure';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { deviceEvents } from '@/platform/deviceEvents';
import { platform } from '@/platform/platform';
import { getDocsFilesMeta } from '@/services/documents/docsListService';
import { FileTask } from '@/services/transfer/FileTask';
import { FileTaskItem, TASK_ITEM_STATUS } from '@/services/transfer/FileTaskItem';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { tellFoldersChanged } from '../folderEvents';
import { DocFileIcon } from '../lists/DocFileIcon';
import { openFileUseSystemApp } from '../openFileUseSystemApp';
import { DocTaskProgressView } from '../transfer/DocTaskProgressView';
import { bytesToSize } from './bytesToSize';

interface Props {
  containerId: Id;
  fileId: Id;
  versionIndex?: Id | null;
  size?: number;
  name: string;
  baseUrl?: string;
}

interface State {
  /** The newest revision that is known, and its size. */
  versionIndex?: Id | null;
  size?: number;
  /** The transfer under way; without one an empty text. */
  randomKey: string;
  /** Where that revision lies on the phone, or an older one. */
  localPath: string;
  olderPath: string;
  /** Why the server has no such file for the user. */
  refusal: string;
}

/**
 * A waiting task counts too, so the progress shows before the first byte moves. A finished or
 * failed task that no longer runs does not, and findFile decides what to offer then.
 */
const isUnderWay = ({ taskState, isRunning }: FileTaskItem) =>
  isRunning || taskState === TASK_ITEM_STATUS.waiting;

/** Stands for a file that the app cannot show: it downloads it, and hands it to another program. */
export class DocFileDownloadView extends Component<Props, State> {
  /**
   * Without a revision from the caller, null included, the one downloaded earlier is the starting
   * point until the server answers.
   */
  state: State = {
    versionIndex: this.props.versionIndex ?? FileTask.findDownloaded(this.props)?.versionIndex,
    size: this.props.size,
    randomKey: '',
    localPath: '',
    olderPath: '',
    refusal: '',
  };
  /**
   * Doubles as the sign that the view is mounted: the asynchronous steps test it after their
   * awaits, and set no state once it is null.
   */
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    this.stopListening = deviceEvents.on('transUpdate', this.onTransfer);
    const task = FileTask.findTaskByFileId(this.file);
    if (task && isUnderWay(task)) this.setState({ randomKey: task.randomKey });
    this.findFile();
    this.askServer();
  }

  componentWillUnmount() {
    this.stopListening?.();
    this.stopListening = null;
  }

  /**
   * Takes the revision from the state, not from the props, so that lookups and downloads follow
   * what askServer or a finished transfer has stored.
   */
  private get file() {
    const { containerId, fileId, name } = this.props;
    return { containerId, fileId, name, versionIndex: this.state.versionIndex };
  }

  private findFile = async () => {
    if (platform.os === 'web') return;
    // An older copy is looked for only when the current revision is missing. With revision 5
    // wanted and 3 on the phone, localPath becomes empty and olderPath points to 3. Both are set
    // together, so a path found for an earlier revision does not linger.
    const localPath = (await FileTask.isDownload(this.file)) ?? '';
    const known = localPath ? null : FileTask.findDownloaded(this.file);
    const olderPath = (known && (await FileTask.isDownload(known))) ?? '';
    if (this.stopListening) this.setState({ localPath, olderPath });
  };

  /** The list that led here may be old. */
  private askServer = async () => {
    const { containerId, fileId, baseUrl = '' } = this.props;
    try {
      const newest = await getDocsFilesMeta(storage.loadProject(), containerId, fileId, baseUrl);
      if (!this.stopListening || newest.versionIndex === this.state.versionIndex) return;
      // The search must wait for the new state, because the file getter reads the revision from
      // there; called directly, it could look for the old one.
      this.setState({ versionIndex: newest.versionIndex, size: newest.length }, this.findFile);
    } catch (error) {
      // A failure that may pass leaves the view as it was; a lasting one becomes the refusal,
      // which takes the download button away.
      const { text, canRetry } = await describeLoadFailure(error);
      if (canRetry || !this.stopListening) return;
      this.setState({ refusal: text });
    }
    // Reached after a changed revision or a lasting refusal; the other paths have returned by now,
    // so an unchanged file does not disturb the folder lists.
    tellFoldersChanged(containerId);
  };

  private download = () => {
    const { size } = this.state;
    const { baseUrl } = this.props;
    const task = FileTask.addDownloadTask(
      new FileTaskItem({ ...this.file, size, baseUrl, taskState: TASK_ITEM_STATUS.waiting }),
    );
    // onTransfer compares events with this key, so it is handed to the state before the task
    // starts.
    this.setState({ randomKey: task.randomKey });
    FileTask.runTask(task);
  };

  private onTransfer = (key?: string) => {
    // An event without a key must be dropped first, since an empty key would equal the empty
    // randomKey of an idle view. Events of other transfers give null and fall through both checks
    // below.
    const task = key && key === this.state.randomKey ? FileTask.findTaskItem(key) : null;
    if (task?.taskState === TASK_ITEM_STATUS.failed) {
      Toast.info('下载失败', 1);
      this.setState({ randomKey: '' });
    }
    if (task?.taskState !== TASK_ITEM_STATUS.finished) return;
    const { localPath = '', versionIndex } = task;
    // The revision comes from the task, so that it and the path describe the same file even if the
    // server named a newer one meanwhile. The path goes to open as an argument because the state
    // may not be updated yet.
    this.setState({ randomKey: '', localPath, versionIndex });
    this.open(localPath);
  };

  private open = (path: string) => openFileUseSystemApp(path, this.props.name);

  private cancel = () => {
    // With the key gone, late events of this transfer no longer match in onTransfer; findFile then
    // restores the buttons that fit what is on the phone.
    this.setState({ randomKey: '' });
    this.findFile();
  };

  private renderAction() {
    const { randomKey, localPath, olderPath, refusal } = this.state;
    if (randomKey)
      return (
        <View style={styles.progress}>
          <Text style={styles.hint}>下载中</Text>
          <DocTaskProgressView randomKey={randomKey} onCancel={this.cancel} />
        </View>
      );
    // A copy of the current revision stays open to the user even after a refusal, with the refusal
    // as the hint. Without such a copy, a refusal leaves at most the button for the older one.
    if (localPath)
      return (
        <>
          <Text style={styles.hint}>{refusal || '当前文件无法预览,请用其他应用打开'}</Text>
          <ButtonView text="打开文件" style={styles.button} onClick={() => this.open(localPath)} />
        </>
      );
    return (
      <>
        <Text style={styles.hint}>{refusal || '当前文件无法预览,请下载后用其他应用打开'}</Text>
        {!refusal && <ButtonView text="下载" style={styles.button} onClick={this.download} />}
        {!!olderPath && (
          <ButtonView
            type="outline"
            text="打开手机上的旧版本"
            style={styles.button}
            onClick={() => this.open(olderPath)}
          />
        )}
      </>
    );
  }

  render() {
    const { name } = this.props;
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        <DocFileIcon ext={name} size={72} />
        <Text style={styles.name}>{name}</Text>
        <Text style={styles.size}>{bytesToSize(this.state.size)}</Text>
        {this.renderAction()}
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.cardColor },
  content: { paddingTop: 40, paddingHorizontal: 15, paddingBottom: 24, alignItems: 'center' },
  name: { marginTop: 16, fontSize: 16, lineHeight: 23, textAlign: 'center', color: AppTheme.textColor },
  size: { marginTop: 4, fontSize: 14, color: AppTheme.thirdTextColor },
  hint: {
    marginTop: 32,
    marginBottom: 16,
    fontSize: 14,
    lineHeight: 20,
    textAlign: 'center',
    color: AppTheme.thirdTextColor,
  },
  button: { marginBottom: 12, alignSelf: 'stretch' },
  progress: { alignSelf: 'stretch' },
});
