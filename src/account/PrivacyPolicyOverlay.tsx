/*
 * Shows the privacy policy as a web page in an overlay that fills the screen, under a title bar
 * with a back button. `show` hands `hide` to the view as its back action, and both share the key
 * in `openPolicy`. They call each other by the object's name and not through `this`, which lets
 * other components pass them on as bare callbacks.
 */
import { CaretLeftIcon } from 'phosphor-react-native/src/icons/CaretLeft';
import { Pressable, StatusBar, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BASE_URL } from '@/core/config';
import { features } from '@/core/features';
import { AppTheme } from '@/framework/AppTheme';
import { type OverlayKey, overlay } from '@/framework/overlay';
import { platform } from '@/platform/platform';
import { BimWebView } from '@/ui/webPage/BimWebView';

const policyAddress = () => `${BASE_URL}/app/${platform.os === 'web' ? 'private12' : 'private36'}.html`;

/**
 * The top inset is padding inside the bar, so the bar's colour reaches the screen edge while its
 * content stays below the inset. The empty second corner is as wide as the back button and keeps
 * the title centred.
 */
const PrivacyPolicyView = ({ backListener }: { backListener(): void }) => {
  const { top, bottom } = useSafeAreaInsets();
  const title = features.getPrivatePageTitle();
  return (
    <View style={[styles.page, { paddingBottom: bottom }]}>
      <StatusBar barStyle="light-content" />
      <View style={[styles.bar, { paddingTop: top }]}>
        <Pressable role="button" accessibilityLabel="返回" style={styles.corner} onPress={backListener}>
          <CaretLeftIcon size={24} color="#FFFFFF" />
        </Pressable>
        <Text numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        <View style={styles.corner} />
      </View>
      <BimWebView source={{ uri: policyAddress() }} title={title} />
    </View>
  );
};

let openPolicy: OverlayKey | null = null;

export const PrivacyPolicyOverlay = {
  show(): void {
    // Keeps a repeated tap on the link from stacking a second page whose predecessor could no
    // longer be closed.
    PrivacyPolicyOverlay.hide();
    openPolicy = overlay.show(<PrivacyPolicyView backListener={PrivacyPolicyOverlay.hide} />, {
      place: 'fill',
    });
  },
  hide(): void {
    overlay.hide(openPolicy);
    openPolicy = null;
  },
};

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#FFFFFF' },
  bar: { flexDirection: 'row', alignItems: 'center', backgroundColor: AppTheme.primaryColor },
  corner: { width: 48, height: 48, justifyContent: 'center', alignItems: 'center' },
  title: { flex: 1, fontSize: 17, fontWeight: 'bold', textAlign: 'center', color: '#FFFFFF' },
});
