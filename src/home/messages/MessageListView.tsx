/*
 * A paged list for one kind of messages, with the opening and replying left to the page that uses
 * it. PagedDataListBase holds the rows and asks fetchData for pages, and this component reaches
 * back through the ref to refresh them or change a row. Opening or answering a message first
 * passes through read, which marks it.
 */
import { Component, createRef } from 'react';
import { View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { messageMessages, type ShownMessage } from '@/services/messages';
import { BarItems } from '@/ui/bars/BarItems';
import { PagedDataListBase } from '@/ui/lists/PagedDataListBase';
import { NoDataView } from '@/ui/states/NoDataView';
import { MessageCard } from './MessageCard';
import type { MessageKind } from './messageKinds';
import { clearCount, markAllRead, markRead } from './readMessages';

interface Props {
  navigation: Navigation;
  kind: MessageKind;
  onOpen(message: ShownMessage): void;
  onReply?(message: ShownMessage): void;
}

/** The messages of one kind in the current project. */
export class MessageListView extends Component<Props> {
  private list = createRef<PagedDataListBase<ShownMessage>>();
  /**
   * Taken once when the view is created, so that later pages and marking all as read keep to the
   * same project even if the current one changes.
   */
  private project = storage.loadProject();

  componentDidMount() {
    this.props.navigation.setOptions({
      headerRight: () => <BarItems.RightBarItem text="全部已读" onPress={this.readAll} />,
    });
  }

  private fetchData = async (page: number) =>
    (await messageMessages(this.project, page, this.props.kind.messageType)).data;

  /**
   * A failure returns early and leaves rows and count as they are. Otherwise the list is loaded
   * again, so that its rows show the new state.
   */
  private readAll = async () => {
    const { messageType } = this.props.kind;
    Toast.loading('正在执行...');
    const outcome = await markAllRead(this.project, messageType);
    if (outcome === 'failed') return Toast.info('操作失败', 2);
    Toast.info('操作成功', 1);
    // The count in storage belongs to the current project, so it stays if that is no longer the
    // project of this list.
    if (this.project === storage.loadProject()) clearCount(messageType);
    this.list.current?.refresh();
  };

  /**
   * Answers the message as read without waiting for markRead, so opening isn't held up by it. With
   * rows 1, 2 and 3 and message 2 pressed, just row 2 is replaced by a copy with beRead set, and
   * that copy goes to the handler. One already read comes back unchanged and isn't marked again.
   */
  private read(message: ShownMessage): ShownMessage {
    if (message.beRead) return message;
    markRead(message);
    const read = { ...message, beRead: true };
    this.list.current?.paging.updateRows(rows => rows.map(row => (row.id === read.id ? read : row)));
    return read;
  }

  /**
   * Without onReply the card gets undefined instead of a function, which is what hides its reply
   * button.
   */
  private renderCard = ({ item }: { item: ShownMessage }) => {
    const { onOpen, onReply } = this.props;
    return (
      <MessageCard
        message={item}
        onPress={() => onOpen(this.read(item))}
        onReply={onReply && (() => onReply(this.read(item)))}
      />
    );
  };

  render() {
    return (
      <PagedDataListBase<ShownMessage>
        ref={this.list}
        fetchData={this.fetchData}
        keyOf={({ id }) => id}
        renderItemView={this.renderCard}
        renderSeparatorView={() => null}
        renderFooterView={() => <View style={{ height: 50 }} />}
        renderEmptyView={() => <NoDataView type={NoDataView.TYPE_NO_MESSAGE_CENTER} />}
      />
    );
  }
}
