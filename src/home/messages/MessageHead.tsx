/*
 * The top of a message, shared by the card in the list and the detail page, so both show the same
 * icon, heading and time.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import type { ShownMessage } from '@/services/messages';
import { MessageIcon } from './MessageIcon';
import { kindOf } from './messageKinds';

/** From whom or what a message is, when it came, and whether it is new. */
export const MessageHead = ({ message }: { message: ShownMessage }) => {
  // The kind decides both the picture and how the heading is made from the message. An unread
  // message then gets a count of 1, shown as a dot, and a bolder title; a read one gets 0.
  const { icon, headOf } = kindOf(message);
  return (
    <View style={styles.row}>
      <MessageIcon name={icon} count={message.beRead ? 0 : 1} isDot />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.title, !message.beRead && styles.unread]}>
          {headOf(message)}
        </Text>
        <Text style={styles.time}>{message.messageTimeShow}</Text>
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1 },
  title: { fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
  unread: { fontWeight: '600' },
  time: { fontSize: 13, lineHeight: 19, color: AppTheme.thirdTextColor },
});
