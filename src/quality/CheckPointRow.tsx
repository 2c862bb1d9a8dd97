import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { Choice } from '@/bills/create/Draft';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { IconButton } from '@/ui/buttons/IconButton';
import { growing, PlainInput } from '@/ui/inputs/PlainInput';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { RequiredStarLabel } from '@/ui/rows/RequiredStarLabel';

interface Props {
  navigation: Navigation;
  /** The check point picked last, whose standards can be read. */
  picked: Choice;
  /** What stands in the field: the user may write a check point that the project doesn't have. */
  text: string;
  showStar?: boolean;
  onPick(checkPoint: Choice): void;
  onChangeText(text: string): void;
}

const openStandards = (navigation: Navigation, { id, name }: Choice) =>
  storage.pushNext(navigation, 'QualityStandardsPage', {
    qualityCheckpointId: id,
    qualityCheckpointName: name,
  });

/** Long names are wrapped, and have no line ends of their own. */
const toOneLine = (typed: string) => typed.replaceAll('\n', '');

const StandardsMark = ({ onPress }: { onPress(): void }) => (
  <IconButton
    icon="icon_benchmark"
    size={20}
    color={AppTheme.imageTintColor}
    label="验收标准"
    onPress={onPress}
  />
);

export const CheckPointRow = ({ navigation, picked, text, showStar, onPick, onChangeText }: Props) => {
  const choose = () =>
    storage.pushNext(navigation, 'CheckPointPage', { selectedCheckPoint: picked, callback: onPick });
  // A browser presses a row with each click and each blank in an input that it holds, so the list opens from beside it.
  const title = (
    <Pressable role="button" style={styles.title} onPress={choose}>
      <Text style={styles.name}>质检项目</Text>
    </Pressable>
  );
  const detail = (
    <View style={styles.detail}>
      <PlainInput
        multiline
        submitBehavior="blurAndSubmit"
        format={toOneLine}
        value={text}
        accessibilityLabel="质检项目"
        placeholder="必填项"
        style={[styles.input, growing, !text && styles.hint]}
        onChangeText={onChangeText}
      />
      {!!picked.id && text === picked.name && (
        <StandardsMark onPress={() => openStandards(navigation, picked)} />
      )}
      <IconButton
        icon="icon_arrow_right_gray"
        size={16}
        label="选择质检项目"
        style={styles.arrow}
        onPress={choose}
      />
    </View>
  );
  return (
    <RequiredStarLabel
      showStar={showStar}
      childView={<KLVListRow.Item title={title} detail={detail} hideArrow bottomSeparator="indent" />}
    />
  );
};

const styles = StyleSheet.create({
  title: {
    minHeight: AppTheme.rowHeight,
    justifyContent: 'center',
    marginLeft: -AppTheme.pageMargin,
    paddingLeft: AppTheme.pageMargin,
    marginRight: -8,
    paddingRight: 8,
  },
  name: { fontSize: 16, color: AppTheme.textColor },
  detail: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  input: {
    flex: 1,
    minHeight: AppTheme.touchSize,
    paddingVertical: 11,
    lineHeight: 22,
    textAlign: 'right',
  },
  hint: { fontSize: 15 },
  // Not wider, or a tap on the end of the text would open the list.
  arrow: {
    width: 36,
    marginRight: -AppTheme.pageMargin,
    paddingRight: AppTheme.pageMargin,
    alignItems: 'flex-end',
  },
});
