/*
 * Runs the search with the conditions from the route and shows what it finds as buildings within
 * stages within projects. fetchData gives Loaded the grouped result, renderGroups draws the nested
 * bars, and renderBuilding draws a row for each building. A tap goes to open, which rebuilds from
 * the flat search result the records that BuildInfoPage expects. All bars start expanded, so the
 * hits are visible without further taps.
 */
import { Component } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import type { RequestError } from '@/core/http';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { parseErrorRespose } from '@/forms/parseErrorRespose';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, ModuleIcon } from '@/ui/icons/icons';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { FoldingBar } from '../FoldingBar';
import { type RetrievedBuilding, searchBuildings } from './buildingRetrievalActions';

type Groups = Awaited<ReturnType<typeof searchBuildings>>;

interface Props {
  navigation: Navigation;
  route: { params?: { params?: object } };
}

/**
 * Turns a failed search into what Loaded displays. The text has to be awaited because
 * parseErrorRespose may work asynchronously, while the OffNetWork mark is carried over from the
 * error as it is.
 */
const describeFailure = async (error: unknown) => ({
  OffNetWork: (error as RequestError).OffNetWork,
  text: await parseErrorRespose(error, '加载失败'),
});

/** The buildings that meet the conditions, each with the step that its construction has reached. */
export class BuildingRetrievalResultPage extends Component<Props> {
  static navigationOptions = { title: '检索结果' };

  /**
   * The outer params belong to the route, the inner ones are the conditions. Without them the
   * search runs with an empty object, that is, with no condition set.
   */
  private fetchData = () => searchBuildings(this.props.route.params?.params ?? {});

  /**
   * A found building has its stage and contractor in its own fields instead of in parent records.
   * The stage name becomes projectData.name, which the next page shows as 分期, and contractorCode
   * is needed there to open the nodes.
   */
  private open = (building: RetrievedBuilding) => {
    const { projectId, projectStageName, projectName } = building;
    const { contractorCode, contractorName, coperationCorpId } = building;
    storage.pushNext(this.props.navigation, 'BuildInfoPage', {
      building,
      segmentData: { contractorCode, contractorName, coperationCorpId },
      projectData: { id: projectId, name: projectStageName, projectName },
    });
  };

  /**
   * The segment name is optional, and filtering before joining avoids a stray separator: "一标段" and
   * "3号楼" give "一标段_3号楼", while a building without a segment is just "3号楼".
   */
  private renderBuilding = (building: RetrievedBuilding) => (
    <Pressable
      key={building.id}
      role="button"
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      onPress={() => this.open(building)}
    >
      <ModuleIcon name="icon_project_construction_complete" size={36} />
      <View style={styles.texts}>
        <Text style={styles.name}>{[building.segmentName, building.name].filter(Boolean).join('_')}</Text>
        <Text style={styles.node}>当前节点:{building.currentBuildingPlanNodeInfo?.name}</Text>
      </View>
      <Icon name="icon_arrow_right_gray" size={16} />
    </Pressable>
  );

  private renderGroups = (groups: Groups) =>
    groups.length === 0 ? (
      <NoDataView text="很抱歉，没有找到相关的内容" image={NoDataView.NoDataImage} />
    ) : (
      <ScrollView
        style={styles.page}
        contentContainerStyle={styles.content}
        showsVerticalScrollIndicator={false}
      >
        {groups.map(({ key, stages }) => (
          <KLVListRow key={key}>
            <FoldingBar expand title={key}>
              {stages.map(stage => (
                <FoldingBar key={stage.key} expand level={1} title={stage.key}>
                  {stage.data.map(this.renderBuilding)}
                </FoldingBar>
              ))}
            </FoldingBar>
          </KLVListRow>
        ))}
      </ScrollView>
    );

  render() {
    return (
      <Loaded
        followsWrites={false}
        fetchData={this.fetchData}
        render={this.renderGroups}
        describeFailure={describeFailure}
      />
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 20 },
  row: {
    minHeight: 64,
    paddingVertical: 10,
    paddingHorizontal: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  pressed: { backgroundColor: AppTheme.pageColor },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 15, lineHeight: 22, color: AppTheme.textColor },
  node: { fontSize: 13, lineHeight: 19, color: AppTheme.thirdTextColor },
});
