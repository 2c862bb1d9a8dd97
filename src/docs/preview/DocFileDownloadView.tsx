import { Component } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { deviceEvents } from '@/platform/deviceEvents';
import { platform } from '@/platform/platform';
import { FileTask } from '@/services/transfer/FileTask';
import { FileTaskItem, TASK_ITEM_STATUS, TASK_ITEM_TYPE } from '@/services/transfer/FileTaskItem';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { DocFileIcon } from '../lists/DocFileIcon';
import { openFileUseSystemApp } from '../openFileUseSystemApp';
import { DocTaskProgressView } from '../transfer/DocTaskProgressView';
import { bytesToSize } from './bytesToSize';

interface Props {
  containerId: Id;
  fileId: Id;
  size?: number;
  name: string;
}

interface State {
  /** The transfer under way; without one an empty text. */
  randomKey: string;
  localPath: string;
}

const isUnderWay = ({ taskState, isRunning }: FileTaskItem) =>
  isRunning || taskState === TASK_ITEM_STATUS.waiting;

/** Stands for a file that the app cannot show: it downloads it, and hands it to another program. */
export class DocFileDownloadView extends Component<Props, State> {
  state: State = { randomKey: '', localPath: '' };
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    this.stopListening = deviceEvents.on('transUpdate', this.onTransfer);
    const task = FileTask.findTaskByFileId(this.props.fileId);
    if (task && isUnderWay(task)) this.setState({ randomKey: task.randomKey });
    this.findFile();
  }

  componentWillUnmount() {
    this.stopListening?.();
    this.stopListening = null;
  }

  private findFile = async () => {
    if (platform.os === 'web') return;
    const { fileId, name } = this.props;
    const localPath = (await FileTask.isDownload(fileId, name)) ?? '';
    if (this.stopListening) this.setState({ localPath });
  };

  private download = () => {
    const { containerId, fileId, size, name } = this.props;
    const task = FileTask.addDownloadTask(
      new FileTaskItem({
        containerId,
        fileId,
        size,
        name,
        type: TASK_ITEM_TYPE.download,
        taskState: TASK_ITEM_STATUS.waiting,
      }),
    );
    this.setState({ randomKey: task.randomKey });
    FileTask.runTask(task);
  };

  private onTransfer = (key?: string) => {
    const task = key && key === this.state.randomKey ? FileTask.findTaskItem(key) : null;
    if (task?.taskState === TASK_ITEM_STATUS.failed) {
      Toast.info('下载失败', 1);
      this.setState({ randomKey: '' });
    }
    if (task?.taskState !== TASK_ITEM_STATUS.finished) return;
    const { localPath = '' } = task;
    this.setState({ randomKey: '', localPath });
    this.open(localPath);
  };

  private open = (path: string) => openFileUseSystemApp(path, this.props.name);

  private cancel = () => {
    this.setState({ randomKey: '' });
    this.findFile();
  };

  private renderAction() {
    const { randomKey, localPath } = this.state;
    if (randomKey)
      return (
        <View style={styles.progress}>
          <Text style={styles.hint}>下载中</Text>
          <DocTaskProgressView randomKey={randomKey} onCancel={this.cancel} />
        </View>
      );
    return (
      <>
        <Text style={styles.hint}>
          {localPath ? '当前文件无法预览,请用其他应用打开' : '当前文件无法预览,请下载后用其他应用打开'}
        </Text>
        {localPath ? (
          <ButtonView text="打开文件" style={styles.button} onClick={() => this.open(localPath)} />
        ) : (
          <ButtonView text="下载" style={styles.button} onClick={this.download} />
        )}
      </>
    );
  }

  render() {
    const { name, size } = this.props;
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        <DocFileIcon ext={name} size={72} />
        <Text style={styles.name}>{name}</Text>
        <Text style={styles.size}>{bytesToSize(size)}</Text>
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
  button: { alignSelf: 'stretch' },
  progress: { alignSelf: 'stretch' },
});
