/*
 * Lists a project's picture and its two groups of fields, and opens the pages that change them.
 * Loaded fetches the project by the id from the route and passes it to renderProject, which builds
 * both sections from the field tables in projectFields. The fetched project, not the one from the
 * route, goes on to the edit and picture pages, so they start from what is on screen.
 */
import { Component } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { SmallButton } from '@/bills/list/SmallButton';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { getProjectInfo, type ProjectDetail } from '@/services/projectBasics';
import { hasProjectsModifyAllRight, tempProjectTenantId } from '@/services/rights';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LabelValueRow } from '@/ui/rows/LabelValueRow';
import { Loaded } from '@/ui/states/Loaded';
import { EffectPicture } from './EffectPicture';
import { BASIC_FIELDS, MORE_FIELDS, type ProjectField, toFieldText } from './projectFields';

interface Props {
  navigation: Navigation;
  route: { params: { projectInfo: ProjectDetail } };
}

/** All that is known of a project. */
export class ProjectDetailPage extends Component<Props> {
  static navigationOptions = { title: '' };

  /**
   * Only the id of the route's project is used. Loaded gets no initial value here, unlike on
   * ProjectCenterPage, so the older copy is not displayed in the meantime.
   */
  private fetchData = () => getProjectInfo(this.props.route.params.projectInfo.id, tempProjectTenantId());

  private open = (page: RouteName, params: object) =>
    storage.pushNext(this.props.navigation, page, { ...params });

  /**
   * The title is both the heading and part of the button's label: 基本信息 gives 编辑基本信息. A field
   * without a value keeps its row, with an empty text beside the title.
   */
  private renderSection(title: string, fields: ProjectField[], projectInfo: ProjectDetail) {
    // Compared by identity, so the very array BASIC_FIELDS must be passed. A copy with the same
    // fields would open the editor on the other section.
    const isEditBasicInfo = fields === BASIC_FIELDS;
    return (
      <KLVListRow>
        <View style={styles.head}>
          <Text style={styles.title}>{title}</Text>
          {hasProjectsModifyAllRight() && (
            <SmallButton
              icon="icon_edit_pen"
              label={`编辑${title}`}
              onPress={() => this.open('ProjectEditPage', { projectInfo, isEditBasicInfo })}
            />
          )}
        </View>
        {fields.map(field => (
          <LabelValueRow
            key={field.name}
            title={`${field.title}：`}
            detail={toFieldText(projectInfo, field)}
          />
        ))}
      </KLVListRow>
    );
  }

  /**
   * The picture can be pressed without the right to modify, because ProjectImagePage checks that
   * right itself before it offers its menu.
   */
  private renderProject = (projectInfo: ProjectDetail) => (
    <ScrollView style={styles.page} contentContainerStyle={styles.content}>
      <KLVListRow style={styles.picture}>
        <Text style={styles.name}>{projectInfo.name}</Text>
        <Pressable
          role="button"
          accessibilityLabel="查看效果图"
          onPress={() => this.open('ProjectImagePage', { projectInfo })}
        >
          <EffectPicture project={projectInfo} style={styles.image} />
        </Pressable>
      </KLVListRow>
      {this.renderSection('基本信息', BASIC_FIELDS, projectInfo)}
      {this.renderSection('更多信息', MORE_FIELDS, projectInfo)}
    </ScrollView>
  );

  render() {
    return <Loaded fetchData={this.fetchData} render={this.renderProject} />;
  }
}

/**
 * The image has the same 16:9 shape as the window in ClipImagePage: 320 wide makes it 180 high.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 24 },
  picture: { padding: 14, gap: 12 },
  name: { fontSize: 18, lineHeight: 26, fontWeight: 'bold', color: AppTheme.textColor },
  image: { width: '100%', aspectRatio: 16 / 9, borderRadius: 10 },
  head: {
    minHeight: AppTheme.touchSize,
    paddingLeft: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
  },
  title: { flex: 1, fontSize: 16, fontWeight: 'bold', color: AppTheme.textColor },
});
