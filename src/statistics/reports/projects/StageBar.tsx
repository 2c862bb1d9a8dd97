/*
 * Draws one stage as a folding bar, with its segments as further bars inside. The list that
 * creates it supplies only the stage's id and name for this; the segments come from getProjectInfo
 * through fetchData. Each segment shows its contractor and two buttons, which push the segment and
 * the fetched stage on to the next page.
 */
import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { getProjectInfo } from '@/api/projectBasics';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { StatusActionButton } from '@/ui/buttons/StatusActionButton';
import { Loaded } from '@/ui/states/Loaded';
import { FoldingBar } from '../FoldingBar';
import type { Stage, StageSegment } from '../loadStages';

/**
 * Both pages are opened with the same parameters, a data object with segmentData and projectData.
 * BuildingSelectPage depends on exactly that shape.
 */
const ENTRIES = [
  { text: '楼栋信息', page: 'BuildingSelectPage' },
  { text: '内控信息', page: 'InternalNodePage' },
] as const;

interface Props {
  navigation: Navigation;
  stage: Stage;
}

/** A stage; its segments are loaded when it is opened for the first time. */
export class StageBar extends Component<Props> {
  /**
   * The answer is kept for the life of this instance and is not tied to the id it was fetched for.
   * MyProjectPage uses the stage id as key, so another stage gets a fresh instance rather than
   * these segments.
   */
  private info: Stage | null = null;

  private fetchData = async () => {
    // A request that fails assigns nothing, so the next call asks the server again. Once there is
    // an answer, later calls return it without a request.
    this.info ??= (await getProjectInfo(this.props.stage.id)).data as Stage;
    return this.info;
  };

  private renderSegment = (projectData: Stage, segmentData: StageSegment) => (
    <FoldingBar key={segmentData.id} level={2} icon="icon_blueprint_file" title={segmentData.name}>
      <View style={styles.segment}>
        <Text style={styles.contractor}>施工单位：{segmentData.contractorName}</Text>
        <View style={styles.buttons}>
          {ENTRIES.map(({ text, page }) => (
            <StatusActionButton
              key={text}
              noShadow
              text={text}
              color={AppTheme.primaryColor}
              style={styles.button}
              onClick={() =>
                storage.pushNext(this.props.navigation, page, { data: { segmentData, projectData } })
              }
            />
          ))}
        </View>
      </View>
    </FoldingBar>
  );

  /**
   * A stage with no segments, or with the field missing, gets a line of text instead of an empty
   * bar.
   */
  private renderSegments = (info: Stage) =>
    info.segments?.length ? (
      info.segments.map(segment => this.renderSegment(info, segment))
    ) : (
      <Text style={styles.empty}>暂无数据</Text>
    );

  render() {
    return (
      <FoldingBar level={1} title={this.props.stage.name}>
        <Loaded isPart followsWrites={false} fetchData={this.fetchData} render={this.renderSegments} />
      </FoldingBar>
    );
  }
}

const styles = StyleSheet.create({
  segment: { paddingLeft: 52, paddingRight: AppTheme.pageMargin, paddingBottom: 14, gap: 12 },
  contractor: { fontSize: 14, lineHeight: 21, color: AppTheme.secondTextColor },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: 12 },
  button: { height: 34, borderColor: AppTheme.primaryColor },
  empty: { padding: 16, fontSize: 14, textAlign: 'center', color: AppTheme.thirdTextColor },
});
