/*
 * Shows a row while the app is in offline mode, with a link back to the network and a button that
 * closes it. The flag isShown alone decides; it is read from OfflineStateUtil at the start and
 * again at each mainRefresh, so a closed hint returns with the next refresh if the mode is still
 * offline. The link first asks for confirmation, and a yes leads to goOnline.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { storage } from '@/core/storage';
import { AppTheme, readable, tint } from '@/framework/AppTheme';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { IconButton } from '@/ui/buttons/IconButton';
import { Icon } from '@/ui/icons/icons';
import { ActionModal } from '@/ui/overlays/ActionModal';

const goOnline = () => {
  // The home page is opened only if toOnLine reports success; after a failure this function does
  // nothing more.
  if (OfflineStateUtil.toOnLine()) storage.gotoHomePage();
};

const askForOnline = () =>
  ActionModal.alertConfirm(
    '',
    '当前操作环境为离线模式，要恢复至网络模式吗？',
    {},
    { text: '网络模式', style: { color: AppTheme.labelTextActionColor }, onPress: goOnline },
  );

/** Says that the app works offline, until the user has read it or the mode is looked at again. */
export class OfflineHint extends Component<object, { isShown: boolean }> {
  state = { isShown: !OfflineStateUtil.isOnLine() };
  /**
   * Ends the subscription; null until the hint is mounted.
   */
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    this.stopListening = deviceEvents.on('mainRefresh', () =>
      this.setState({ isShown: !OfflineStateUtil.isOnLine() }),
    );
  }

  componentWillUnmount() {
    // Without this the event would go on calling setState on a hint that is gone.
    this.stopListening?.();
  }

  /**
   * Hides the row and leaves the mode as it is. Nothing is stored, so a hint that is mounted anew
   * while offline shows again.
   */
  private close = () => this.setState({ isShown: false });

  render() {
    if (!this.state.isShown) return null;
    return (
      <View style={styles.row}>
        <Icon name="icon_offline_main_page_blue" size={20} color={AppTheme.imageTintColor} />
        <Text style={styles.text}>当前网络不畅，已进入</Text>
        <Pressable role="button" style={styles.button} onPress={askForOnline}>
          <Text style={styles.link}>离线模式</Text>
        </Pressable>
        <View style={styles.space} />
        <IconButton
          icon="icon_model_tree_close"
          size={16}
          color={AppTheme.thirdTextColor}
          label="关闭提示"
          onPress={this.close}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  row: {
    marginTop: 14,
    marginHorizontal: AppTheme.pageMargin,
    paddingLeft: 12,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: AppTheme.cardRadius,
    backgroundColor: tint(AppTheme.primaryColor),
  },
  text: { marginLeft: 8, fontSize: 14, color: AppTheme.secondTextColor },
  button: { minHeight: AppTheme.touchSize, justifyContent: 'center' },
  link: { fontSize: 14, fontWeight: '600', color: readable(AppTheme.primaryColor) },
  space: { flex: 1 },
});
