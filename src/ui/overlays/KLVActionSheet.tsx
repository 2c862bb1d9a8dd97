import type { ReactElement } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { AppTheme } from '@/framework/AppTheme';
import { type OverlayKey, type OverlayOptions, overlay } from '@/framework/overlay';
import { AboveKeyboard } from '@/platform/keyboard';

interface SheetOptions extends Omit<OverlayOptions, 'place'> {
  /** The content stands on the screen behind it, without the sheet's white ground. */
  transparent?: boolean;
}

let openSheet: OverlayKey | null = null;

const SheetBody = ({ isClear, children }: { isClear?: boolean; children: ReactElement }) => (
  <SafeAreaInsetsContext.Consumer>
    {insets => (
      <AboveKeyboard inset={insets?.bottom} style={[styles.body, !isClear && styles.ground]}>
        {children}
      </AboveKeyboard>
    )}
  </SafeAreaInsetsContext.Consumer>
);

/** Any content as a sheet at the bottom of the screen, one at a time; a new one replaces the open one. */
export const KLVActionSheet = {
  show(content: ReactElement, options: SheetOptions = {}): OverlayKey {
    const { opacity = 0.7, transparent, ...others } = options;
    KLVActionSheet.close();
    openSheet = overlay.show(<SheetBody isClear={transparent || options.blur}>{content}</SheetBody>, {
      ...others,
      opacity,
      place: 'bottom',
    });
    return openSheet;
  },
  /** Closes the sheet opened last, or the one named if it is still open. */
  close(key: OverlayKey | null = openSheet): void {
    overlay.hide(key);
  },
};

const styles = StyleSheet.create({
  body: { flexShrink: 1, pointerEvents: 'box-none' },
  ground: {
    backgroundColor: AppTheme.cardColor,
    borderTopLeftRadius: AppTheme.cardRadius,
    borderTopRightRadius: AppTheme.cardRadius,
    overflow: 'hidden',
    pointerEvents: 'auto',
  },
});
