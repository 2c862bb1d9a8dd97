/*
 * A full page around PreviewComponent for one drawing view. The route's params become the props of
 * the preview, except for the name, which serves as the title.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { PreviewComponent } from './PreviewComponent';
import { PREVIEW_TYPES, type PreviewRequest } from './PreviewRequest';

interface Props {
  route: {
    params?: Pick<PreviewRequest, 'viewToken' | 'viewId' | 'fileId' | 'offlineUrl' | 'model'> & {
      name?: string;
    };
  };
}

/** One drawing view of a model, such as the plan of a floor. */
export class ModelDrawingPreviewPage extends Component<Props> {
  /**
   * The title is empty when no name came along. With the gesture off, a swipe across the drawing
   * does not leave the page.
   */
  static navigationOptions = ({ route }: Props) => ({
    title: route.params?.name ?? '',
    gestureEnabled: false,
  });

  render() {
    // `name` is taken out so that it does not reach the preview as a prop. Missing params leave
    // just the type.
    const { name: _name, ...drawing } = this.props.route.params ?? {};
    return (
      <View style={styles.page}>
        <PreviewComponent type={PREVIEW_TYPES.MODEL_DRAWING} {...drawing} />
      </View>
    );
  }
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: AppTheme.pageColor } });
