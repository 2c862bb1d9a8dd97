/*
 * Shows a project's picture, or a stock icon when it has no url.
 */
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { tint } from '@/framework/AppTheme';
import type { ProjectDetail } from '@/services/projectBasics';
import { PictureView } from '@/ui/pictures/PictureView';

interface Props {
  /**
   * The objectId is the key of the view, so another id mounts a new view instead of reusing the
   * one with the old picture.
   */
  project: Pick<ProjectDetail, 'url' | 'objectId'>;
  style?: StyleProp<ViewStyle>;
}

/** How the project will look, or a mark in its place. */
export const EffectPicture = ({ project: { url, objectId }, style }: Props) => (
  <PictureView
    key={objectId}
    sources={url ? [url] : []}
    missing="icon_project_under_construction"
    label="项目效果图"
    style={[styles.picture, style]}
  />
);

/**
 * A style from the caller comes later in the list and can override this background.
 */
const styles = StyleSheet.create({ picture: { backgroundColor: tint('#F2711C') } });
