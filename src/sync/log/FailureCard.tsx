/*
 * Shows a refused record as a row with the bill's title, the reason and buttons for deleting it,
 * opening it or sending it again. While the manager has the record under way the buttons are left
 * out. Deleting and sending run outside the component and tell their result by toasts; deleting
 * also emits `async_refresh`, on which the lists read their table again.
 */
import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { hasDetail, kindOf, openFailedBill } from '@/bills/openFailedBill';
import { Latest } from '@/core/Latest';
import { askToDelete } from '@/forms/askToDelete';
import { AppTheme, tint } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import type { SyncTaskRecord } from '@/offline/SyncRecordTable';
import { deviceEvents } from '@/platform/deviceEvents';
import { network } from '@/platform/network';
import { KEPT_HERE } from '@/services/replay/describeRefusal';
import { OfflineSyncManager, type Outcome } from '@/services/replay/OfflineSyncManager';
import { StatusActionButton } from '@/ui/buttons/StatusActionButton';
import { giveUp } from './giveUp';
import { SyncRow } from './SyncRow';

/**
 * The `Record` type asks for a text for each `Outcome`, so a new outcome without one doesn't
 * compile.
 */
const OUTCOMES: Record<Outcome, string> = {
  sent: '同步成功',
  refused: '同步失败',
  unanswered: KEPT_HERE,
};

const submit = async (record: SyncTaskRecord) => {
  // Any falsy `isConnected` ends here, before the manager is asked, so the record isn't touched.
  if (!(await network.fetch()).isConnected) return Toast.info('当前未连接到网络！', 1);
  Toast.info('同步中', 1);
  Toast.info(OUTCOMES[await new OfflineSyncManager().retry(record)], 1);
};

const remove = async (record: SyncTaskRecord) => {
  try {
    // Has to come first: when it throws, the success text and the `sync` call are both skipped.
    await giveUp(record);
    Toast.info('删除成功', 1);
    // An earlier try may have arrived although the server called it failed: what it has made goes too.
    await new OfflineSyncManager().sync(record);
  } catch {
    Toast.info('删除失败', 1);
  }
  // Stands after the `try`, so the lists reload after a failure too, which may have come partway.
  deviceEvents.emit('async_refresh', {});
};

const Button = ({
  text,
  color = AppTheme.primaryColor,
  onClick,
}: {
  text: string;
  color?: string;
  onClick(): void;
}) => (
  <StatusActionButton
    text={text}
    color={color}
    noShadow
    style={[styles.button, { borderColor: color }]}
    onClick={onClick}
  />
);

/** What lists call the bill. They don't show the number by which it is named here. */
class BillTitle extends Component<{ record: SyncTaskRecord }, { title?: string }> {
  state: { title?: string } = {};
  private latest = new Latest();

  async componentDidMount() {
    const { record } = this.props;
    // Taken before the wait and asked after it, so that a lookup which ends after unmounting sets
    // no state.
    const isWanted = this.latest.begin();
    const kind = kindOf(record);
    // An unknown kind gives undefined and a rejected read gives null; either way the title stays
    // unset and the card does without it.
    const bill = await kind?.source
      .openStore()
      .getListItemById(record.id)
      .catch(() => null);
    if (kind && bill && isWanted()) this.setState({ title: kind.getTitle(bill) });
  }

  componentWillUnmount() {
    this.latest.end();
  }

  render() {
    const { title } = this.state;
    // `SyncRow` shows the record's own title already, so an equal one would only stand there
    // twice.
    if (!title || title === this.props.record.title) return null;
    return (
      <Text numberOfLines={2} style={styles.title}>
        {title}
      </Text>
    );
  }
}

/** Work that the server has refused: why, and what can be done about it. */
export const FailureCard = ({ record }: { record: SyncTaskRecord }) => (
  <SyncRow record={record}>
    <BillTitle record={record} />
    <View style={styles.reason}>
      <Text style={styles.label}>失败原因：</Text>
      <Text style={styles.message}>{record.errMsg}</Text>
    </View>
    {!OfflineSyncManager.isUnderWay(record) && (
      <View style={styles.buttons}>
        <Button text="删除" color={AppTheme.todoColor} onClick={() => askToDelete(() => remove(record))} />
        {hasDetail(record) && <Button text="查看详情" onClick={() => openFailedBill(record)} />}
        {record.showSubmit && <Button text="再次同步" onClick={() => submit(record)} />}
      </View>
    )}
  </SyncRow>
);

const styles = StyleSheet.create({
  title: {
    marginHorizontal: 12,
    marginBottom: 10,
    fontSize: 15,
    lineHeight: 22,
    color: AppTheme.secondTextColor,
  },
  reason: {
    marginHorizontal: 12,
    padding: 10,
    gap: 2,
    borderRadius: 8,
    backgroundColor: tint(AppTheme.todoColor, 0.05),
  },
  label: { fontSize: 13, lineHeight: 19, color: AppTheme.thirdTextColor },
  message: { fontSize: 14, lineHeight: 21, color: AppTheme.textColor },
  buttons: {
    minHeight: 52,
    paddingHorizontal: 12,
    flexDirection: 'row',
    justifyContent: 'flex-end',
    alignItems: 'center',
    gap: 10,
  },
  button: { height: 30 },
});
