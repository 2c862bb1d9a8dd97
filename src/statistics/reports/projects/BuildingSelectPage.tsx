/*
 * Offers the buildings of one segment as a grid and opens BuildInfoPage for the one that is
 * tapped. Everything it shows comes from the route parameters that StageBar pushes, so it requests
 * nothing itself. Segment and stage travel on unchanged, because the next page reads the
 * contractor and the project names from them.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SelectableGridView } from '@/ui/rows/SelectableGridView';
import { NoDataView } from '@/ui/states/NoDataView';
import type { Stage, StageSegment } from '../loadStages';

interface Props {
  navigation: Navigation;
  route: { params: { title?: string; data: { segmentData: StageSegment; projectData: Stage } } };
}

/** The buildings of a segment. */
export class BuildingSelectPage extends Component<Props> {
  static navigationOptions = ({ route }: Props) => ({ title: route.params.title ?? '选择楼栋' });

  render() {
    const { segmentData, projectData } = this.props.route.params.data;
    const { buildings, name: segmentName } = segmentData;
    if (!buildings?.length) return <NoDataView text="暂无数据" image={NoDataView.NoDataImage} />;
    // On a tap, segmentName stands before the spread and so acts as a fallback: a building with a
    // segmentName property of its own keeps that, another gets the name of this segment.
    return (
      <ScrollView style={styles.page}>
        <KLVListRow style={styles.buildings}>
          <SelectableGridView
            data={buildings}
            getItemText={({ name }) => name}
            onItemSelected={building =>
              storage.pushNext(this.props.navigation, 'BuildInfoPage', {
                building: { segmentName, ...building },
                segmentData,
                projectData,
              })
            }
          />
        </KLVListRow>
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  buildings: { padding: AppTheme.pageMargin },
});
