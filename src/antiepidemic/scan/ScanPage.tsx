/*
 * Hands each text the camera reads to `scanDispatcher`, which puts the page it names in place of
 * this one. When the scanner reports a failure, `hasCamera` turns false and a text field takes its
 * place. Typed numbers go through `submit` into the same `read`, so both ways share `isDone` and
 * `unknownCode`.
 */
import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { CodeScanner } from '@/platform/CodeScanner';
import { AboveKeyboard } from '@/platform/keyboard';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { TextInputNormal } from '@/ui/inputs/TextInputNormal';
import { ScanWindow } from './ScanWindow';
import { scanDispatcher } from './scanDispatcher';

interface State {
  hasCamera: boolean;
  typed: string;
}

/** Reads the code of a person. Where there is no camera, his number can be typed. */
export class ScanPage extends Component<{ navigation: Navigation }, State> {
  static navigationOptions = { title: '扫一扫' };

  state: State = { hasCamera: true, typed: '' };
  /**
   * A plain field, not state, because it must hold at once: the camera may report again before a
   * render, and a second dispatch would replace the page twice.
   */
  private isDone = false;
  /** The camera sees the same code many times a second. */
  private unknownCode = '';

  private read = (text: string) => {
    // Only the last unknown text is remembered. Reading A, then B, then A again shows the notice
    // three times, while A held in view shows it once.
    if (this.isDone || text === this.unknownCode) return;
    this.isDone = scanDispatcher.dispatch(this.props.navigation, text);
    if (this.isDone) return;
    this.unknownCode = text;
    Toast.info('无法识别此二维码');
  };

  /** The return key comes as a line break. */
  private onType = (text: string) =>
    this.setState({ typed: text.trim() }, () => text.endsWith('\n') && this.submit());

  private submit = () => {
    // `onType` has already trimmed the text, so a field of mere spaces is empty here and gets the
    // notice.
    const code = this.state.typed;
    if (!code) return Toast.info('请输入人员编号');
    // Without this, a typed code that was refused before would be dropped silently by `read`.
    // Typing 502 leads to "/userinfo?userId=502"; a text that begins with a slash goes on
    // unchanged.
    this.unknownCode = '';
    // Who can't scan has the number on the badge, not the text behind the code.
    this.read(code.startsWith('/') ? code : `/userinfo?userId=${code}`);
  };

  render() {
    const { hasCamera, typed } = this.state;
    if (hasCamera)
      return (
        <View style={styles.camera}>
          <CodeScanner
            onRead={this.read}
            onRefuse={() => storage.goBack(this.props.navigation)}
            onFail={() => this.setState({ hasCamera: false })}
          />
          <ScanWindow />
        </View>
      );
    return (
      <AboveKeyboard style={styles.page}>
        <View style={styles.camera}>
          <Text style={styles.notice}>无法使用摄像头，请输入人员编号</Text>
        </View>
        <View style={styles.typing}>
          <TextInputNormal
            value={typed}
            accessibilityLabel="人员编号"
            placeholder="请输入人员编号"
            style={styles.input}
            onChangeText={this.onType}
          />
          <ActionButton text="确定" onPress={this.submit} />
        </View>
      </AboveKeyboard>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.cardColor },
  camera: { flex: 1, overflow: 'hidden', backgroundColor: '#18202B', justifyContent: 'center' },
  notice: { fontSize: 15, lineHeight: 22, textAlign: 'center', color: '#FFFFFF' },
  typing: { padding: 12, flexDirection: 'row', alignItems: 'center', gap: 12 },
  input: { flex: 1 },
});
