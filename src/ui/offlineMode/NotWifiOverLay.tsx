/*
 * Decides how caching goes on without Wi-Fi. `show` asks about the network first, then either
 * calls `onContinue` at once or opens a dialog whose three buttons each run one callback and close
 * it. The key of the open dialog is kept in the module, so `hide` needs no argument.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { type OverlayKey, overlay } from '@/framework/overlay';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { CloseMark } from '../overlays/CloseMark';
import { DialogBox } from '../overlays/DialogBox';

let openWarning: OverlayKey | null = null;
let mayWarn = true;

const warn = (onContinue: () => void, onPause: () => void, onCancel: () => void) => {
  const buttons = [
    { text: '继续缓存', style: { color: AppTheme.labelTextActionColor }, act: onContinue },
    { text: '暂停，wifi下自动缓存', act: onPause },
    { text: '取消缓存', act: onCancel },
  ];
  const press = ({ act }: (typeof buttons)[number]) => {
    act();
    NotWifiOverLay.hide();
  };
  // The closing mark runs `hide` alone, so none of the three callbacks is called then.
  openWarning = overlay.show(
    <View style={styles.place}>
      <DialogBox title="流量提醒" isCentred isVertical buttons={buttons} onPress={press}>
        <Text style={styles.text}>当前非Wi-Fi环境，正在使用流量缓存</Text>
      </DialogBox>
      <CloseMark onPress={NotWifiOverLay.hide} />
    </View>,
  );
};

/** Warns once in a run of the app that caching would use mobile data; from then on it just goes on. */
export const NotWifiOverLay = {
  show(onContinue: () => void, onPause: () => void, onCancel: () => void): void {
    NetWorkUtil.isWifi(isWifi => {
      if (isWifi || !mayWarn) return onContinue();
      // Nothing sets this back: a second call without Wi-Fi goes straight to `onContinue`,
      // whatever was pressed the first time.
      mayWarn = false;
      warn(onContinue, onPause, onCancel);
    });
  },
  hide(): void {
    overlay.hide(openWarning);
    openWarning = null;
  },
};

const styles = StyleSheet.create({
  place: { maxHeight: '100%', pointerEvents: 'box-none' },
  text: { fontSize: 15, lineHeight: 23, textAlign: 'center', color: AppTheme.secondTextColor },
});
