/*
 * Shows one building as blocks of labelled rows, below a head whose button leads to its nodes. The
 * route parameters give the names and the contractor, while fetchData hands the project id and the
 * building to loadBuildInfo for the figures, the current node, the milestones and the business
 * type. Loaded gets that request together with renderInfo, which reads the parameters again and
 * joins both sources. The page holds no state of its own.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Building } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { StatusActionButton } from '@/ui/buttons/StatusActionButton';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LabelValueRow } from '@/ui/rows/LabelValueRow';
import { Loaded } from '@/ui/states/Loaded';
import type { Contractor, Stage } from '../loadStages';
import { type BuildInfo, loadBuildInfo } from './buildInfo';

/**
 * BuildingSelectPage passes whole records, but BuildingRetrievalResultPage builds a projectData of
 * just id, name and projectName and a segmentData of just the contractor's fields. Code on this
 * page can rely on no more than those.
 */
interface Params {
  building: Building;
  segmentData: Contractor;
  projectData: Stage;
}

interface Props {
  navigation: Navigation;
  route: { params: Params };
}

const NODES_PAGE = 'BuildAllNodesPage';

/**
 * Each label is paired with the field of the building standards that fills its row. Labels must
 * differ within a block, because Rows uses them as keys.
 */
const FIGURES = [
  ['装配率', 'assembleRatio'],
  ['地上层', 'overgroundNumber'],
  ['地下层', 'undergroundNumber'],
  ['单元数', 'unit'],
  ['户数', 'houseNumber'],
  ['户型', 'houseType'],
  ['标准层面积', 'standardFloorArea'],
  ['地上面积', 'overgroundArea'],
  ['地下面积', 'undergroundArea'],
  ['总面积', 'totalArea'],
  ['可售面积', 'saleableArea'],
  ['基础类型', 'basicTypeName'],
];

type Row = [title: string, detail?: unknown];

/**
 * Only null and undefined become an empty detail. A figure of 0, such as no underground floors, is
 * still shown as "0", which a test for falsy values would blank out.
 */
const Rows = ({ rows }: { rows: Row[] }) => (
  <KLVListRow>
    {rows.map(([title, detail]) => (
      <LabelValueRow key={title} title={title} detail={String(detail ?? '')} />
    ))}
  </KLVListRow>
);

/** What a building is, how far it is, and when it reached its milestones. */
export class BuildInfoPage extends Component<Props> {
  static navigationOptions = ({ route }: Props) => ({ title: route.params.building.name });

  private fetchData = () => {
    const { building, projectData } = this.props.route.params;
    return loadBuildInfo(projectData.id, building);
  };

  private openNodes = () => {
    const { building, projectData, segmentData } = this.props.route.params;
    storage.pushNext(this.props.navigation, NODES_PAGE, {
      buildingId: building.id,
      projectId: projectData.id,
      contractorCode: segmentData.contractorCode,
    });
  };

  /**
   * The business type is put before the twelve figures, so that block has 13 rows even when
   * details are empty. The milestone block is left out altogether when its request failed, since
   * the list is then empty.
   */
  private renderInfo = ({ standard, currentNode, milestones, businessType }: BuildInfo) => {
    const { building, projectData, segmentData } = this.props.route.params;
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        <View style={styles.head}>
          <Text style={styles.project}>项目: {projectData.projectName}</Text>
          <StatusActionButton
            text="查看节点信息"
            color="#FFFFFF"
            style={styles.button}
            onClick={this.openNodes}
          />
        </View>
        <Rows
          rows={[
            ['分期', projectData.name],
            ['标段', building.segmentName],
            ['当前节点', currentNode],
            ['楼号', building.name],
          ]}
        />
        <Rows rows={[['总包施工单位', segmentData.contractorName]]} />
        <Rows
          rows={[['性质', businessType], ...FIGURES.map(([title, field]): Row => [title, standard[field]])]}
        />
        {milestones.length > 0 && <Rows rows={milestones} />}
      </ScrollView>
    );
  };

  render() {
    return <Loaded followsWrites={false} fetchData={this.fetchData} render={this.renderInfo} />;
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 24 },
  head: {
    paddingTop: 14,
    paddingHorizontal: AppTheme.pageMargin * 2,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  project: { flex: 1, fontSize: 16, lineHeight: 23, fontWeight: 'bold', color: AppTheme.textColor },
  button: { height: 32, backgroundColor: AppTheme.primaryColor },
});
