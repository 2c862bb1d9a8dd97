/*
 * Draws one message of a list: its head, at most two lines of its content and a row of actions. It
 * holds no state; what a press does is up to the list that passes the handlers.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import type { ShownMessage } from '@/services/messages';
import { Card, CardTitle } from '@/ui/Card';
import { Icon } from '@/ui/icons/icons';
import { MessageHead } from './MessageHead';

interface Props {
  message: ShownMessage;
  onPress(): void;
  onReply?(): void;
}

/**
 * The title gets the same onPress as the card around it. Without onReply there is no reply button,
 * and 查看详情 starts at the left; with it, the button takes the left and the text moves to the right,
 * next to the arrow.
 */
export const MessageCard = ({ message, onPress, onReply }: Props) => (
  <Card onPress={onPress}>
    <View style={styles.body}>
      <MessageHead message={message} />
      <CardTitle numberOfLines={2} style={styles.content} onPress={onPress}>
        {message.contentShow}
      </CardTitle>
    </View>
    <View style={styles.actions}>
      {onReply && (
        <Pressable role="button" style={styles.reply} onPress={onReply}>
          <Text style={styles.replyText}>回复</Text>
        </Pressable>
      )}
      <Text style={[styles.detail, onReply && styles.right]}>查看详情</Text>
      <Icon name="icon_arrow_right_gray" size={16} />
    </View>
  </Card>
);

/**
 * The detail text takes the width that is left over, which keeps the arrow at the right edge in
 * both layouts.
 */
const styles = StyleSheet.create({
  body: { padding: AppTheme.pageMargin, gap: 10 },
  content: { fontSize: 15, lineHeight: 22, color: AppTheme.secondTextColor },
  actions: {
    minHeight: AppTheme.touchSize,
    marginHorizontal: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  reply: { minWidth: AppTheme.touchSize, minHeight: AppTheme.touchSize, justifyContent: 'center' },
  replyText: { fontSize: 14, color: AppTheme.labelTextActionColor },
  detail: { flex: 1, fontSize: 14, color: AppTheme.labelTextActionColor },
  right: { textAlign: 'right' },
});
