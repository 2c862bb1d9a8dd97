/*
 * Builds two pages, one for models and one for drawings, from a single class that differs only in
 * the preview type. The file and its version come from the route; a failed load swaps the preview
 * for a notice.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Id } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import { AppTheme } from '@/framework/AppTheme';
import type { FoundFile } from '@/services/bimPages';
import { NoDataView } from '@/ui/states/NoDataView';
import { PreviewComponent } from '../preview/PreviewComponent';
import { PREVIEW_TYPES, type PreviewType } from '../preview/PreviewRequest';

interface Props {
  navigation: Navigation;
  route: { params: { file: FoundFile; versionId: Id; baseUrl?: string } };
}

/** One file of a version and nothing else, from the device or from the server. */
const filePage = (type: PreviewType) =>
  class FilePage extends Component<Props, { hasFailed: boolean }> {
    /**
     * Static, so the title is taken from the route and not from an instance.
     */
    static navigationOptions = ({ route }: Props) => ({
      title: route.params.file.name,
      gestureEnabled: false,
    });

    /**
     * Goes only from false to true: after a failure the notice stays until the page is opened
     * anew.
     */
    state = { hasFailed: false };

    render() {
      const { navigation, route } = this.props;
      const { file, versionId, baseUrl } = route.params;
      if (this.state.hasFailed) return <NoDataView text="加载失败" />;
      return (
        <View style={styles.page}>
          <PreviewComponent
            type={type}
            containerId={versionId}
            fileId={file.fileId}
            versionIndex={file.versionIndex}
            fileName={file.name}
            baseUrl={baseUrl}
            modelDrawingPage="ModelDrawingPreviewPage"
            navigation={navigation}
            loadError={() => this.setState({ hasFailed: true })}
          />
        </View>
      );
    }
  };

/**
 * Called once for each type while the module loads. Each call makes a new class, so calling it
 * during a render would mount the page afresh every time.
 */
export const RelevantModelOfflinePage = filePage(PREVIEW_TYPES.MODEL);
export const RelevantBlueprintOfflinePage = filePage(PREVIEW_TYPES.DRAWING);

/**
 * May stand below the pages because `render` reads it later, when the module has loaded.
 */
const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: AppTheme.pageColor } });
