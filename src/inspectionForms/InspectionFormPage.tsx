/*
 * Lists the segments of the project on one scrolling page, each with its own SegmentForms and the
 * first one expanded. Loaded fetches the segments and supplies the pull control. The number of
 * finished loads is part of each child's key, which ties the children to the load they came from.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { NONE_CACHED } from '@/forms/describeLoadFailure';
import { AppTheme } from '@/framework/AppTheme';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { getFormSegments } from '@/services/segments';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { FORM_NAME } from './formName';
import { SegmentForms } from './SegmentForms';

/** The check positions of the project, by segment. */
export class InspectionFormPage extends Component<{ navigation: Navigation }> {
  static navigationOptions = { title: FORM_NAME };

  /**
   * A plain field is enough, as it is raised before the answer is returned and the render that
   * shows the answer reads it. On a second load, segment 7 goes from key `1-7` to `2-7` and is
   * mounted afresh.
   */
  private loads = 0;

  private fetchSegments = async () => {
    const answer = await getFormSegments(storage.loadProject());
    // Counted after the await, so a fetch that throws leaves the keys as they were.
    this.loads += 1;
    return answer?.data;
  };

  render() {
    return (
      <Loaded
        fetchData={this.fetchSegments}
        followsWrites={false}
        missingText={OfflineStateUtil.isOnLine() ? undefined : NONE_CACHED}
        render={(segments, refreshControl) => (
          <ScrollView
            style={styles.page}
            contentContainerStyle={styles.content}
            refreshControl={refreshControl}
          >
            {segments.length === 0 && <NoDataView text="请联系管理员去web端配置标段信息" />}
            {segments.map((segment, index) => (
              <SegmentForms
                // Whoever pulls the page down wants the forms anew as well.
                key={`${this.loads}-${segment.id}`}
                navigation={this.props.navigation}
                segment={segment}
                expand={index === 0}
              />
            ))}
          </ScrollView>
        )}
      />
    );
  }
}

/**
 * flexGrow stretches short content to the height of the page, which gives the empty view its room.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { flexGrow: 1, paddingBottom: 24 },
});
