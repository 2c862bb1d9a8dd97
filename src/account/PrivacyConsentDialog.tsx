/*
 * Puts a consent form on the overlay and goes on with the caller's action once the user has
 * agreed. Ticking the mark stores the consent at once and reports it through `onChange`; the
 * button, which needs the tick, closes the dialog and then calls `onStart`. `show` and `hide`
 * share the key in `openDialog`, so at most one dialog is open through them.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { features } from '@/core/features';
import { AppTheme } from '@/framework/AppTheme';
import { type OverlayKey, overlay } from '@/framework/overlay';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ConsentMark } from './ConsentMark';
import { PrivacyPolicyOverlay } from './PrivacyPolicyOverlay';
import { privacyConsent } from './privacyConsent';

/**
 * One part or two: with a single part `second` is undefined, and the form leaves out its second
 * line.
 */
const policyName = () => (features.isTwoLine() ? ['《Kelvorn信息保护及', '隐私政策》'] : ['《隐私政策》']);

/** Asks anew at each showing, whatever was agreed to before. */
class ConsentForm extends Component<{ onStart(): void; onChange(): void }, { isAgreed: boolean }> {
  state = { isAgreed: false };

  private toggle = () => {
    const isAgreed = !this.state.isAgreed;
    // Saved before `onChange` is called, because the login page reads the stored consent in that
    // callback. Taking the tick away is stored too.
    privacyConsent.save(isAgreed);
    this.setState({ isAgreed });
    this.props.onChange();
  };

  render() {
    const { isAgreed } = this.state;
    const [first, second] = policyName();
    return (
      <View style={styles.box}>
        <Text style={styles.title}>请阅读相关协议</Text>
        <View style={styles.row}>
          <ConsentMark text="已阅读并同意" size={14} isAgreed={isAgreed} onPress={this.toggle} />
          <Pressable role="link" style={styles.link} onPress={PrivacyPolicyOverlay.show}>
            <Text style={styles.name}>{first}</Text>
          </Pressable>
        </View>
        {second && (
          <Pressable role="link" style={styles.secondLine} onPress={PrivacyPolicyOverlay.show}>
            <Text style={styles.name}>{second}</Text>
          </Pressable>
        )}
        <ActionButton text="开始访问" isDisabled={() => !isAgreed} onPress={this.props.onStart} />
      </View>
    );
  }
}

/**
 * Null while no dialog is open.
 */
let openDialog: OverlayKey | null = null;

export const PrivacyConsentDialog = {
  /** `onChange` tells of each change of the stored consent, also when the dialog is then closed otherwise. */
  show(onStart: () => void, onChange: () => void): void {
    // An earlier dialog goes first; otherwise its key would be overwritten and nothing could close
    // it here.
    PrivacyConsentDialog.hide();
    const start = () => {
      // Closed before `onStart`, which may itself show this dialog again: hiding afterwards would
      // close the new one.
      PrivacyConsentDialog.hide();
      onStart();
    };
    openDialog = overlay.show(<ConsentForm onStart={start} onChange={onChange} />);
  },
  hide(): void {
    overlay.hide(openDialog);
    openDialog = null;
  },
};

const styles = StyleSheet.create({
  box: {
    width: 311,
    maxWidth: '100%',
    paddingTop: 24,
    paddingBottom: 12,
    paddingHorizontal: 16,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  title: { fontSize: 17, lineHeight: 25, fontWeight: 'bold', textAlign: 'center', color: AppTheme.textColor },
  row: {
    marginTop: 8,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    alignItems: 'center',
  },
  link: { minHeight: AppTheme.touchSize, justifyContent: 'center' },
  secondLine: { minHeight: AppTheme.touchSize, marginTop: -12, alignItems: 'center' },
  name: { fontSize: 14, lineHeight: 20, color: AppTheme.primaryColor },
});
