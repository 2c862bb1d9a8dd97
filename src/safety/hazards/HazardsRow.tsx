/*
 * Lets the user pick the hazards of a bill and lists the picked ones as tags. The list belongs to
 * the parent: picking and deleting both end in onChange with a complete new array, and nothing is
 * kept here.
 */
import { StyleSheet } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { RequiredStarLabel } from '@/ui/rows/RequiredStarLabel';
import { SelectRow } from '@/ui/rows/SelectRow';
import { TagListEditor } from '@/ui/rows/TagListEditor';
import type { ChosenHazard } from '../safetyCreateData';

interface Props {
  navigation: Navigation;
  hazards: ChosenHazard[];
  showStar?: boolean;
  onChange(hazards: ChosenHazard[]): void;
}

/**
 * Counted without the dots: a name of 20 characters stays whole, one of 21 is cut to 20 and
 * becomes 23 with them.
 */
const LONGEST_TAG = 20;

const toTag = ({ name }: ChosenHazard) =>
  name.length > LONGEST_TAG ? `${name.slice(0, LONGEST_TAG)}...` : name;

/** The hazard items of a bill; a tap on one tells its standard. */
export const HazardsRow = ({ navigation, hazards, showStar, onChange }: Props) => {
  // Opens the catalogue as a picker that starts from the present hazards; onChange is called when
  // the user confirms there, and leaving without confirming changes nothing.
  const choose = () =>
    storage.pushNext(navigation, 'SafetyPointListPage', {
      isSelectPage: true,
      selectedList: hazards,
      callback: onChange,
    });
  const row = (
    <SelectRow
      title="隐患项目"
      content={hazards.length > 0 ? '全部隐患项目' : ''}
      placeholder="必填项"
      bottomSeparator="none"
      onPress={choose}
    />
  );
  return (
    <>
      <RequiredStarLabel showStar={showStar} childView={row} />
      <TagListEditor
        style={styles.tags}
        dataList={hazards}
        getText={toTag}
        onPress={hazard => storage.pushNext(navigation, 'SafetyStandardsPage', { ...hazard })}
        onDelete={hazard => onChange(hazards.filter(({ id }) => id !== hazard.id))}
      />
    </>
  );
};

const styles = StyleSheet.create({
  tags: { paddingHorizontal: AppTheme.pageMargin, paddingBottom: 12 },
});
