import { StyleSheet, View } from 'react-native';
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
    </View>
  );
  return (
    <RequiredStarLabel
      showStar={showStar}
      childView={
        <KLVListRow.Item title="质检项目" detail={detail} bottomSeparator="indent" onPress={choose} />
      }
    />
  );
};

const styles = StyleSheet.create({
  detail: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  input: {
    flex: 1,
    minHeight: AppTheme.touchSize,
    paddingVertical: 11,
    lineHeight: 22,
    textAlign: 'right',
  },
  hint: { fontSize: 15 },
});
