/*
 * Draws a person as a card of fixed height with name, login name and phone, and exports the height
 * that one row takes up in a list.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { ModuleIcon } from '@/ui/icons/icons';
import { CardRow } from '@/ui/rows/CardRow';

/**
 * Asks for no more than the row shows, so that both members and accounts fit.
 */
interface Person {
  name: string;
  loginName?: string;
  phone?: string;
}

/**
 * The style below uses these same two constants, which keeps the exported height true: 64 for the
 * card and 8 below it make 72.
 */
const CARD_HEIGHT = 64;
const GAP = 8;
/** Lists that jump to a letter have to know it. */
export const MEMBER_ROW_HEIGHT = CARD_HEIGHT + GAP;

export const MemberRow = ({ member, onPress }: { member: Person; onPress(): void }) => (
  <CardRow style={styles.card} onPress={onPress}>
    <ModuleIcon name="icon_user" size={40} />
    <View style={styles.texts}>
      <Text numberOfLines={1} style={styles.name}>
        {member.name}
      </Text>
      <View style={styles.details}>
        <Text numberOfLines={1} style={styles.login}>{`账号：${member.loginName ?? ''}`}</Text>
        <Text style={styles.phone}>{member.phone}</Text>
      </View>
    </View>
  </CardRow>
);

/**
 * The lines of text need 22 + 2 + 18 = 42 of the card's 64. Larger fonts or a third line have to
 * fit into the rest, since the height is fixed.
 */
const styles = StyleSheet.create({
  card: { height: CARD_HEIGHT, marginBottom: GAP, paddingVertical: 0 },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 16, lineHeight: 22, color: AppTheme.textColor },
  details: { flexDirection: 'row', gap: 8 },
  login: { flex: 1, fontSize: 13, lineHeight: 18, color: AppTheme.thirdTextColor },
  phone: { fontSize: 13, lineHeight: 18, color: AppTheme.secondTextColor },
});
