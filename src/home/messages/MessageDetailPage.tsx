/*
 * Shows a single message in full. It loads nothing itself: the message comes complete through the
 * route, and the text is neither cut to a number of lines, as on the card, nor closed to selecting
 * and copying.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import type { ShownMessage } from '@/services/messages';
import { MessageHead } from './MessageHead';

interface Props {
  route: { params: { item: { value: ShownMessage } } };
}

export const MessageDetailPage = ({ route }: Props) => {
  // The caller has to wrap the message as params.item.value; without item this line throws.
  const { value: message } = route.params.item;
  return (
    <ScrollView style={styles.page}>
      <View style={styles.card}>
        <MessageHead message={message} />
        <Text selectable style={styles.content}>
          {message.contentShow}
        </Text>
      </View>
    </ScrollView>
  );
};

MessageDetailPage.navigationOptions = { title: '消息详情' };

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  card: {
    marginVertical: 10,
    marginHorizontal: AppTheme.pageMargin,
    padding: 16,
    gap: 14,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  content: { fontSize: 16, lineHeight: 25, color: AppTheme.textColor },
});
