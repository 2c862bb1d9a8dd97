import { StyleSheet, View } from 'react-native';
import type { Judgement } from '@/core/measurementTypes';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { ResultMark } from './ResultMark';

/** The result of a whole bill, at the head of the page that concludes it. */
export const ResultRow = ({ isOk }: { isOk: Judgement }) => (
  <KLVListRow>
    <KLVListRow.Item
      hideArrow
      title="实测结果"
      detail={
        <View style={styles.mark}>
          <ResultMark isOk={isOk} />
        </View>
      }
    />
  </KLVListRow>
);

const styles = StyleSheet.create({ mark: { flex: 1, alignItems: 'flex-end' } });
