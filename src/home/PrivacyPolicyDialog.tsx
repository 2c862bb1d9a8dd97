/*
 * Puts up a modal notice about the privacy policy and takes one of two answers.
 * PrivacyPolicyDialog.show keeps the key of the overlay in openDialog; both buttons go through
 * answer, which saves the choice, takes the notice down and, after a refusal, calls the onRefused
 * that was given to show.
 */
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { PrivacyPolicyOverlay } from '@/account/PrivacyPolicyOverlay';
import { privacyConsent } from '@/account/privacyConsent';
import { features } from '@/core/features';
import { AppTheme } from '@/framework/AppTheme';
import { type OverlayKey, overlay } from '@/framework/overlay';
import { ActionButton } from '@/ui/buttons/ActionButton';

/**
 * Shared by show and answer; null as long as no notice is up.
 */
let openDialog: OverlayKey | null = null;

const answer = (isAgreed: boolean, onRefused: () => void) => {
  // Saved first, so that the choice is already stored when onRefused runs, whatever that does.
  privacyConsent.save(isAgreed);
  overlay.hide(openDialog);
  openDialog = null;
  if (!isAgreed) onRefused();
};

const PolicyLink = () => (
  <Text role="link" style={styles.link} onPress={PrivacyPolicyOverlay.show}>
    {features.isTwoLine() ? '《Kelvorn信息保护及隐私政策》' : '《隐私政策》'}
  </Text>
);

const PolicyNotice = ({ onRefused }: { onRefused(): void }) => (
  <View style={styles.box}>
    <ScrollView style={styles.scroll} alwaysBounceVertical={false}>
      <Text style={styles.title}>温馨提示</Text>
      <Text style={styles.text}>
        我们依据最新的监管要求，更新了
        <PolicyLink />
        ，请您务必审慎阅读，充分理解隐私政策条款，包括但不限于用户注意事项、用户行为规范、存储你个人信息的情况等。你可以阅读
        <PolicyLink />
        了解详细信息。如果你同意，请点击“同意”按钮接受我们的服务。
      </Text>
    </ScrollView>
    <ActionButton text="同意" onPress={() => answer(true, onRefused)} />
    <Pressable role="button" style={styles.refuse} onPress={() => answer(false, onRefused)}>
      <Text style={styles.refuseText}>暂不使用</Text>
    </Pressable>
  </View>
);

/** Asks the user to agree to a privacy policy that has changed. */
export const PrivacyPolicyDialog = {
  show(onRefused: () => void): void {
    // A second call replaces the notice together with its onRefused. Laid on top instead, the
    // older one could no longer be hidden, since its key is overwritten on the next line.
    overlay.hide(openDialog);
    // With closesOnBack off, the back button can't take the notice away without an answer.
    openDialog = overlay.show(<PolicyNotice onRefused={onRefused} />, { modal: true, closesOnBack: false });
  },
};

const styles = StyleSheet.create({
  box: {
    width: 311,
    maxWidth: '100%',
    maxHeight: '100%',
    flexShrink: 1,
    paddingTop: 22,
    paddingHorizontal: 20,
    paddingBottom: 6,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  scroll: { flexGrow: 0, flexShrink: 1 },
  title: { fontSize: 18, lineHeight: 26, fontWeight: 'bold', textAlign: 'center', color: AppTheme.textColor },
  text: { marginVertical: 14, fontSize: 14, lineHeight: 23, color: AppTheme.textColor },
  link: { color: AppTheme.primaryColor },
  refuse: { minHeight: AppTheme.touchSize, justifyContent: 'center', alignItems: 'center' },
  refuseText: { fontSize: 12, color: AppTheme.thirdTextColor },
});
