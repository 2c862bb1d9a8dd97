/*
 * Draws a markup as a card in a list: author, description, picture, and a lower row with the way
 * to comment and the number of comments. The card keeps no state and sends nothing; each press
 * goes to a callback of the parent. What the left half of the lower row offers depends on whether
 * the markup is closed and whether the app is online.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { ModelMarkup } from '@/api/markups';
import { AppTheme, readable } from '@/framework/AppTheme';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { IconButton } from '@/ui/buttons/IconButton';
import { Card, CardTitle } from '@/ui/Card';
import { Icon } from '@/ui/icons/icons';
import { AuthorLine } from './AuthorLine';
import type { MarkedFile } from './MarkedFile';
import { MarkupPicture } from './MarkupPicture';

interface Props {
  markup: ModelMarkup;
  /**
   * Gives the pin its icon and the picture its model version.
   */
  file: MarkedFile;
  onPress(): void;
  /** Shows the place on the file. */
  onPin(): void;
  /**
   * Called only from the left half of an open markup while online.
   */
  onReply(): void;
}

/**
 * A file without a type counts as an empty string, so it gets the model pin like any type other
 * than the two listed.
 */
const findPin = ({ type = '' }: MarkedFile) =>
  ['drawing', 'doc'].includes(type) ? 'icon_doc_markup_drawing_pin' : 'icon_doc_markup_model_pin';

const ReplyHalf = ({ markup, onReply }: Pick<Props, 'markup' | 'onReply'>) => {
  // Checked before the connection, so a closed markup says so offline too.
  if (markup.closed)
    return (
      <View style={[styles.half, styles.closed]}>
        <Icon name="icon_doc_markup_close" size={18} />
        <Text style={styles.action}>批注已关闭</Text>
      </View>
    );
  // The empty half still takes its space, so the comment count stays in the right half.
  if (!OfflineStateUtil.isOnLine()) return <View style={styles.half} />;
  return (
    <Pressable
      role="button"
      style={({ pressed }) => [styles.half, pressed && styles.pressed]}
      onPress={onReply}
    >
      <Icon name="icon_doc_reply" size={18} />
      <Text style={styles.action}>发表评论</Text>
    </Pressable>
  );
};

/**
 * The title gets the same press handler as the card, so both lead to the same place. A markup
 * without a count shows (0).
 */
export const DocMarkupItemView = ({ markup, file, onPress, onPin, onReply }: Props) => (
  <Card style={styles.card} onPress={onPress}>
    <AuthorLine of={markup}>
      <IconButton icon={findPin(file)} label="查看位置" style={styles.pin} onPress={onPin} />
    </AuthorLine>
    <CardTitle style={styles.description} onPress={onPress}>
      {markup.description}
    </CardTitle>
    <MarkupPicture modelVersionId={file.modelVersionId} markup={markup} />
    <View style={styles.actions}>
      <ReplyHalf markup={markup} onReply={onReply} />
      <View style={styles.half}>
        <Icon name="icon_doc_comment" size={18} />
        <Text style={styles.action}>{`(${markup.commentCount ?? 0})`}</Text>
      </View>
    </View>
  </Card>
);

/**
 * Both halves grow equally and have the minimum touch height, whichever of the three contents the
 * left one has.
 */
const styles = StyleSheet.create({
  card: {
    paddingTop: 10,
    paddingHorizontal: AppTheme.pageMargin,
  },
  pressed: { opacity: 0.6 },
  pin: { marginRight: -8 },
  description: { marginVertical: 8, fontSize: 15, lineHeight: 22, color: AppTheme.textColor },
  actions: {
    marginTop: 12,
    flexDirection: 'row',
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  half: {
    flex: 1,
    minHeight: AppTheme.touchSize,
    flexDirection: 'row',
    justifyContent: 'center',
    alignItems: 'center',
    gap: 6,
  },
  closed: { opacity: 0.6 },
  action: { fontSize: 14, color: readable(AppTheme.draftColor) },
});
