/*
 * Shows one panel at a time at the right edge, on top of the page. `shown` holds the key of the
 * open overlay for the whole module, so a new panel first closes the one before it.
 */
import { Component, type ReactElement } from 'react';
import { Dimensions, type EmitterSubscription, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { AppTheme } from '@/framework/AppTheme';
import { columnSize } from '@/framework/column';
import { type OverlayKey, overlay } from '@/framework/overlay';

/** Half of a wide window, most of a high one. */
const panelWidth = (): number => {
  // A window of 375 by 812 gives 262.5, one of 812 by 375 gives 406. A square one counts as high.
  const { width, height } = columnSize();
  return width * (width > height ? 0.5 : 0.7);
};

class PanelBox extends Component<{ children: ReactElement }> {
  private turning: EmitterSubscription | null = null;

  componentDidMount() {
    // The width is worked out in render and is neither prop nor state, so turning the phone has to
    // force a new render.
    this.turning = Dimensions.addEventListener('change', () => this.forceUpdate());
  }

  componentWillUnmount() {
    // Otherwise the listener would outlive the panel and update a component that is gone.
    this.turning?.remove();
  }

  render() {
    return (
      <View style={[styles.panel, { width: panelWidth() }]}>
        <SafeAreaView edges={['top', 'right', 'bottom']} style={styles.content}>
          {this.props.children}
        </SafeAreaView>
      </View>
    );
  }
}

let shown: OverlayKey | null = null;

/** The panel beside a model: its tree, the attributes of an element, or a choice. */
export const ModelPannel = {
  showModelPannelByView(view: ReactElement): void {
    ModelPannel.hideModelPannel();
    const key = overlay.show(<PanelBox>{view}</PanelBox>, {
      place: 'right',
      opacity: 0.2,
      onClosed: () => {
        // A former panel may report its closing after the next one has opened. The comparison
        // keeps it from wiping the newer key.
        if (shown === key) shown = null;
      },
    });
    shown = key;
  },
  hideModelPannel(): void {
    // `shown` is not reset here; that happens in `onClosed`, which also covers a panel closed in
    // another way.
    overlay.hide(shown);
  },
};

const styles = StyleSheet.create({
  panel: { flex: 1, backgroundColor: AppTheme.cardColor },
  content: { flex: 1 },
});
