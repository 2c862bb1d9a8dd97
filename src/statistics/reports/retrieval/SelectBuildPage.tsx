/*
 * Lets the user tick buildings in a tree of projects, stages and segments. The selection starts
 * from the one in the route parameters and lives in this page's state, where flip adds or removes
 * one building at a time. The header button calls confirm, which passes the whole selection to the
 * callback of the page that opened this one and then goes back. Leaving in another way calls
 * nothing, so the earlier selection stands.
 */
import { Component } from 'react';
import { Pressable, ScrollView, StyleSheet, Text } from 'react-native';
import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Building } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { BarItems } from '@/ui/bars/BarItems';
import { Icon } from '@/ui/icons/icons';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { FoldingBar } from '../FoldingBar';
import type { Stage, StageSegment } from '../loadStages';
import { getAllBuildings } from './buildingRetrievalActions';
import type { ConditionOption } from './conditions';

type Tree = Awaited<ReturnType<typeof getAllBuildings>>;

interface Props {
  navigation: Navigation;
  route: {
    params: { selectedBuildings?: ConditionOption[]; callback(buildings: ConditionOption[]): void };
  };
}

/** Offers every building of every project; only "确定" hands the choice back. */
export class SelectBuildPage extends Component<Props, { chosen: ConditionOption[] }> {
  static navigationOptions = { title: '选择楼栋' };

  /**
   * The array is shared with the page that passed it, so it must not be changed in place. flip
   * builds a new one each time.
   */
  state = { chosen: this.props.route.params.selectedBuildings ?? [] };

  /**
   * Setting the button once is enough, because confirm reads the selection when it is tapped, not
   * when the header is drawn.
   */
  componentDidMount() {
    this.props.navigation.setOptions({
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem text="确定" onPress={this.confirm} />
        </BarItems>
      ),
    });
  }

  private confirm = () => {
    const { navigation, route } = this.props;
    route.params.callback(this.state.chosen);
    storage.pop(navigation, 1);
  };

  /**
   * Compares ids and not objects, since the earlier selection need not hold the same objects as
   * the freshly loaded tree.
   */
  private isChosen = ({ id }: Building) => this.state.chosen.some(chosen => isSameId(chosen.id, id));

  /**
   * With 1 and 2 chosen, flipping 1 leaves 2, and flipping 3 gives 1, 2, 3, so new choices go to
   * the end. The names are copied onto the building because it leaves the tree here; newTitle,
   * such as "滨江花园_3号楼", is what the search form shows on the tag.
   */
  private flip = (building: Building, { projectName, name: stageName }: Stage, segmentName: string) => {
    const others = this.state.chosen.filter(({ id }) => !isSameId(id, building.id));
    const newTitle = `${projectName}_${building.name}`;
    const added = { ...building, projectName, stageName, segmentName, newTitle };
    this.setState({ chosen: this.isChosen(building) ? others : [...others, added] });
  };

  /**
   * The double negation matters: a bare length of 0 would be handed to React as a number to draw,
   * and React Native does not allow text outside a Text. Segments without buildings are left out.
   */
  private renderSegment = (stage: Stage, { id, name, buildings }: StageSegment) =>
    !!buildings?.length && (
      <FoldingBar key={id} level={2} title={name}>
        {buildings.map(building => (
          <Pressable
            key={building.id}
            role="checkbox"
            aria-checked={this.isChosen(building)}
            accessibilityLabel={building.name}
            style={styles.building}
            onPress={() => this.flip(building, stage, name)}
          >
            <Icon name={this.isChosen(building) ? 'icon_doc_checked' : 'icon_downloading_unselected_gray'} />
            <Text style={styles.name}>{building.name}</Text>
          </Pressable>
        ))}
      </FoldingBar>
    );

  /**
   * Only a stage without segments is dropped. One whose segments all lack buildings still gets its
   * bar.
   */
  private renderStage = (stage: Stage) =>
    !!stage.segments?.length && (
      <FoldingBar key={stage.id} level={1} title={stage.name}>
        {stage.segments.map(segment => this.renderSegment(stage, segment))}
      </FoldingBar>
    );

  private renderTree = (tree: Tree) =>
    tree.length === 0 ? (
      <NoDataView type={NoDataView.TYPE_NO_DATA} text="暂无数据" />
    ) : (
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        {tree.map(({ key, data }) => (
          <KLVListRow key={key}>
            <FoldingBar title={key}>{data.map(this.renderStage)}</FoldingBar>
          </KLVListRow>
        ))}
      </ScrollView>
    );

  render() {
    return <Loaded followsWrites={false} fetchData={getAllBuildings} render={this.renderTree} />;
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 24 },
  building: {
    minHeight: AppTheme.rowHeight,
    paddingLeft: 48,
    paddingRight: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
  name: { flex: 1, fontSize: 15, lineHeight: 22, color: AppTheme.textColor },
});
