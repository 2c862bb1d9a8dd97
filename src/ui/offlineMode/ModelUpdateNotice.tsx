/*
 * Shows a strip when the update query names a model version other than the one stored last. The
 * query runs once on mounting, and its answer goes into `newVersion`, which alone decides whether
 * anything is drawn. Closing clears it and stores the version, which the next mount compares with.
 */
import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { storage } from '@/core/storage';
import { AppTheme, tint } from '@/framework/AppTheme';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import { isQualityModelUpdate } from '@/services/models/modelUpdates';
import { IconButton } from '../buttons/IconButton';
import { Icon } from '../icons/icons';

interface State {
  newVersion: string | number | null;
}

/** Tells once for each model version that the offline copy is older. */
export class ModelUpdateNotice extends Component<object, State> {
  state: State = { newVersion: null };
  private isGone = false;

  async componentDidMount() {
    // On the web and in offline mode the query is not made, and a later change of mode does not
    // make up for it: only a new mount asks again.
    if (platform.os === 'web' || !OfflineStateUtil.isOnLine()) return;
    try {
      const { isNeedUpdate, versionId } = await isQualityModelUpdate(storage.loadProject());
      // The component may have gone during the await, so `isGone` is read after it.
      if (this.isGone || !isNeedUpdate || versionId === undefined) return;
      if (versionId !== storage.getLastModelUpdateVersion()) this.setState({ newVersion: versionId });
    } catch {
      // Without an answer there is nothing to tell.
    }
  }

  componentWillUnmount() {
    this.isGone = true;
  }

  private close = () => {
    const { newVersion } = this.state;
    this.setState({ newVersion: null });
    // Stored on closing alone: a strip that was left open does not count as seen and can show
    // again.
    if (newVersion !== null) storage.saveLastModelUpdateVersion(newVersion);
  };

  render() {
    if (this.state.newVersion === null) return null;
    return (
      <View style={styles.strip} role="alert">
        <Icon name="icon_notice" size={18} />
        <Text style={styles.text}>模型有新版本发布了，离线缓存的模型记得更新呦！</Text>
        <IconButton
          icon="icon_model_tree_close"
          size={16}
          color={AppTheme.reviewColor}
          label="关闭"
          onPress={this.close}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  strip: {
    minHeight: AppTheme.touchSize,
    paddingLeft: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    backgroundColor: tint(AppTheme.reviewColor, 0.12),
  },
  text: { flex: 1, fontSize: 13, lineHeight: 18, color: '#B45F00' },
});
