/*
 * Shows made-up names in a list with section headers, to try that list by hand.
 */
import { StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { QuickSelectListView } from '../lists/QuickSelectListView';

const families = '赵钱孙李周吴郑王冯陈褚卫蒋沈韩杨朱秦尤许何吕施张孔曹严华金魏陶姜';
/**
 * Each family name meets four given names: 赵 becomes 赵伟, 赵芳, 赵娜 and 赵敏. The names serve as row
 * keys, so no family name may stand twice.
 */
const names = [...families].flatMap(family => ['伟', '芳', '娜', '敏'].map(name => family + name));

/**
 * The heights 50 and 30 are repeated in the styles and must change together with them.
 */
export const LetterSample = () => (
  <QuickSelectListView
    data={[...names, '007']}
    getSectionKey={name => name}
    keyExtractor={name => name}
    rowHeight={50}
    sectionHeight={30}
    renderItem={({ item }) => <Text style={[styles.text, styles.row]}>{item}</Text>}
    renderSectionHeader={({ section }) => <Text style={[styles.text, styles.header]}>{section.key}</Text>}
  />
);

const styles = StyleSheet.create({
  text: { paddingHorizontal: AppTheme.pageMargin, color: AppTheme.textColor },
  row: { height: 50, lineHeight: 50, fontSize: 16, backgroundColor: AppTheme.cardColor },
  header: { height: 30, lineHeight: 30, fontSize: 13 },
});
