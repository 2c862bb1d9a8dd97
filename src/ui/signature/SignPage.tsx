/*
 * Hosts an HTML canvas in a WebView, turns the phone to landscape for it and passes the finished
 * drawing to ShowSignPage. The app steers the sheet by injecting script text, and the sheet
 * answers `save()` with a JSON message that holds the drawing as a PNG data URL. Layout and page
 * load can finish in either order, so both end in the same resize, which reads the size stored
 * last.
 */
import { Component, createRef } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { orientation } from '@/platform/orientation';
import { WebView } from '@/platform/WebView';
import { ButtonView } from '../buttons/ButtonView';
import { signaturePage } from './signaturePage';

/**
 * Text that isn't JSON, and the JSON text `null`, both become an empty object, so the caller can
 * destructure the result without a check.
 */
const readMessage = (text: string): { action?: string; data?: string } => {
  try {
    return JSON.parse(text) ?? {};
  } catch {
    return {};
  }
};

/** A sheet across the whole phone to sign on by hand. */
export class SignPage extends Component<{ navigation: Navigation }> {
  static navigationOptions = { title: '手写签名', gestureEnabled: false };

  private sheet = createRef<WebView>();
  private size = { width: 0, height: 0 };

  constructor(props: { navigation: Navigation }) {
    super(props);
    orientation.lockToLandscape?.();
  }

  componentWillUnmount() {
    orientation.lockToPortrait?.();
  }

  private onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    this.size = nativeEvent.layout;
    this.resize();
  };

  /** Turning the phone gives the sheet another size, before or after it has loaded. */
  private resize = () => {
    const { width, height } = this.size;
    // While the page's script hasn't run, the guard skips the call, and the end of the load
    // repeats it. Setting a canvas size also empties the canvas.
    this.sheet.current?.inject(`window.resize && resize(${width}, ${height});`);
  };

  private onMessage = (text: string) => {
    const { action, data } = readMessage(text);
    if (action === 'save') storage.replaceNext(this.props.navigation, 'ShowSignPage', { data });
  };

  render() {
    return (
      <View style={styles.page}>
        <View style={styles.sheet} onLayout={this.onLayout}>
          <WebView
            ref={this.sheet}
            title="手写签名"
            source={{ html: signaturePage }}
            onLoadEnd={this.resize}
            onMessage={this.onMessage}
          />
        </View>
        <View style={styles.buttons}>
          <ButtonView text="清空" type="white" onClick={() => this.sheet.current?.inject('clean();')} />
          <ButtonView text="完成" onClick={() => this.sheet.current?.inject('save();')} />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  sheet: { flex: 1, overflow: 'hidden' },
  buttons: { padding: AppTheme.pageMargin, flexDirection: 'row', justifyContent: 'flex-end', gap: 20 },
});
