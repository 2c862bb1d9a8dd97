/*
 * Lists the file tasks in two sections, the finished ones and the rest, with buttons for whole
 * sections and for single tasks. FileTask owns the tasks; the page holds just a copied array of
 * them in its state. Taps call FileTask and then update, and the 'transUpdate' event leads to the
 * same update, so changes made elsewhere show up too. Removing and clearing first ask for
 * confirmation.
 */
import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { AppTheme, readable } from '@/framework/AppTheme';
import { formatUnixtimestamp } from '@/framework/formatTime';
import { Toast } from '@/framework/Toast';
import { deviceEvents } from '@/platform/deviceEvents';
import { FileTask } from '@/services/transfer/FileTask';
import { type FileTaskItem, formatSize, TASK_ITEM_STATUS } from '@/services/transfer/FileTaskItem';
import { StatusActionButton } from '@/ui/buttons/StatusActionButton';
import { SectionListViewBase } from '@/ui/lists/SectionListViewBase';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { SeparatorView } from '@/ui/rows/SeparatorView';
import { NoDataView } from '@/ui/states/NoDataView';
import { DocFileItemView, DocListItemView } from '../lists/DocListItemView';
import { findTransferOpener } from './findTransferOpener';
import { TransferStateView } from './TransferStateView';

interface Props {
  navigation: Navigation;
}

const RUNNING = '进行中';
const DONE = '已完成';
/**
 * Splits the sections and also decides whether a row has a state button, so the two can't
 * disagree.
 */
const isDone = ({ taskState }: FileTaskItem) => taskState === TASK_ITEM_STATUS.finished;

const Details = ({ task }: { task: FileTaskItem }) => {
  const { isUpload, folderName, size, updateTime, refusal } = task;
  // The refusal takes the place of size and time while the task stands as failed. A text left over
  // from an earlier attempt stays hidden in other states.
  if (refusal && task.taskState === TASK_ITEM_STATUS.failed)
    return <Text style={styles.refusal}>{refusal}</Text>;
  return (
    <Text>
      {isDone(task) && (
        <>
          {isUpload ? '上传到：' : '下载到：'}
          <Text style={styles.place}>{isUpload ? folderName : '下载管理'} </Text>
        </>
      )}
      {formatSize(size)} {formatUnixtimestamp(updateTime)}
    </Text>
  );
};

/**
 * Clearing runs from the confirm button alone. The callback is synchronous, so the toast comes
 * after the tasks are gone, and not at all if clearing throws.
 */
const askToClear = (text: string, clear: () => void) =>
  ActionModal.alertConfirm(
    text,
    '',
    {},
    {
      text: '确认清空',
      onPress() {
        clear();
        Toast.success('清空成功', 1.5);
      },
    },
  );

/** The uploads and downloads of the project: those under way, and what has become of the others. */
export class DocListViewTrans extends Component<Props, { tasks: FileTaskItem[] }> {
  static navigationOptions = { title: '传输列表' };

  /**
   * A copy, because the queue's own array may change between two renders.
   */
  state = { tasks: [...FileTask.loadTaskList()] };
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    this.stopListening = deviceEvents.on('transUpdate', this.update);
  }

  componentWillUnmount() {
    // The function that deviceEvents.on gave back ends the subscription; without this call update
    // would set the state of a page that is gone.
    this.stopListening?.();
  }

  /** The queue changes its tasks in place. */
  private update = () => this.setState({ tasks: [...FileTask.loadTaskList()] });

  private clearRunning = () =>
    askToClear('确认要清空进行中的任务？', () => {
      FileTask.clearAllRunning();
      this.update();
    });

  private clearDone = () =>
    askToClear('确认要清空已完成的任务？', () => {
      // The state is passed along so that tasks in other states, such as failed ones, stay in the
      // list.
      FileTask.clearAll(TASK_ITEM_STATUS.finished);
      this.update();
    });

  private toggleAll = async () => {
    // The queue is asked at the moment of the tap, since it may have stopped by itself after the
    // button was drawn.
    if (FileTask.isRunning()) FileTask.stopTask();
    else await FileTask.runTaskAll();
    // Comes after the start or stop, so that the header reads the new state of the queue and swaps
    // its label between pause and start.
    this.update();
  };

  private toggle = (task: FileTaskItem) => {
    FileTask.changeState(task);
    this.update();
  };

  /**
   * The name of the task stands in the question, as a long press gives no other sign of which row
   * was meant.
   */
  private askToRemove = (task: FileTaskItem) =>
    ActionModal.alertConfirm(
      '确定要删除吗？',
      task.name,
      {},
      {
        text: '确认',
        onPress: () => {
          FileTask.deleteTask(task);
          Toast.success('删除成功', 1);
          this.update();
        },
      },
    );

  /**
   * Whether the queue runs is read here and not kept in the state, so the label is as fresh as the
   * last update. The section's key doubles as its title and tells which clearing belongs to it;
   * the button for starting and pausing belongs to the running section.
   */
  private renderTitle = ({ section: { key, data } }: { section: { key: string; data: FileTaskItem[] } }) => {
    const isRunning = FileTask.isRunning();
    const button = { color: '#FFFFFF', noShadow: true, textStyle: styles.buttonText };
    return (
      <View style={styles.header}>
        <Text style={styles.title}>{`${key} (${data.length})`}</Text>
        <StatusActionButton
          {...button}
          text="全部清空"
          style={styles.button}
          onClick={key === DONE ? this.clearDone : this.clearRunning}
        />
        {key === RUNNING && (
          <StatusActionButton
            {...button}
            text={isRunning ? '全部暂停' : '全部开始'}
            style={[styles.button, isRunning && styles.pause]}
            onClick={this.toggleAll}
          />
        )}
      </View>
    );
  };

  /**
   * The opener is sought anew at each render, because it depends on the task's state: a download
   * that finishes gains a copy to open. Where nothing can be opened it is undefined.
   */
  private renderTask = ({ item: task }: { item: FileTaskItem }) => (
    <DocListItemView name={task.name}>
      <DocFileItemView
        content={task.name}
        ext={task.name}
        details={<Details task={task} />}
        onPress={findTransferOpener(this.props.navigation, task)}
        onLongPress={() => this.askToRemove(task)}
      />
      {!isDone(task) && <TransferStateView data={task} onPress={() => this.toggle(task)} />}
    </DocListItemView>
  );

  render() {
    const { tasks } = this.state;
    // Whatever isn't finished counts as running here, failed and paused tasks included. Of five
    // tasks with two finished, the headers read 进行中 (3) and 已完成 (2).
    const sections = [
      { key: RUNNING, data: tasks.filter(task => !isDone(task)) },
      { key: DONE, data: tasks.filter(isDone) },
    ];
    // Empty sections are left out, so no header stands with (0), and without tasks the list gets
    // an empty array. The tasks array is new after each update, which tells the list to draw rows
    // whose objects were changed in place.
    return (
      <SectionListViewBase<FileTaskItem>
        dataArray={sections.filter(({ data }) => data.length > 0)}
        renderKeyExtractor={({ randomKey }) => randomKey}
        renderSectionHeaderView={this.renderTitle}
        renderItemView={this.renderTask}
        renderSeparatorView={() => <SeparatorView type="full" />}
        renderEmptyView={() => <NoDataView type={NoDataView.TYPE_NO_DATA_TRAN} />}
        extraData={tasks}
      />
    );
  }
}

const styles = StyleSheet.create({
  header: {
    minHeight: AppTheme.rowHeight,
    paddingLeft: 16,
    paddingRight: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  title: { flex: 1, fontSize: 15, fontWeight: '600', color: AppTheme.secondTextColor },
  button: { height: 28, backgroundColor: AppTheme.primaryColor },
  pause: { backgroundColor: '#F56323' },
  buttonText: { fontSize: 13 },
  refusal: { color: readable(AppTheme.todoColor) },
  place: { color: AppTheme.labelTextActionColor },
});
