import { createContext, type ReactNode } from 'react';
import { ScrollView, type ScrollViewProps, type StyleProp, View, type ViewStyle } from 'react-native';

export interface AboveKeyboardProps {
  /** What the system's own bar covers while no keyboard shows. */
  inset?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Stands around the whole app. */
export const KeyboardRoot = ({ children }: { children: ReactNode }) => children;

/** Scrolls a row of a form to where the user sees it. */
export const ShowRow = createContext((row: View): void =>
  (row as unknown as HTMLElement).scrollIntoView?.({ behavior: 'smooth', block: 'center' }),
);

/** Scrolls the field that is being filled in above the keyboard. */
export const KeyboardScrollView = (props: ScrollViewProps) => (
  <ScrollView keyboardShouldPersistTaps="handled" {...props} />
);

/** For what ends at the lower edge of the screen: its content ends where the keyboard begins. */
export const AboveKeyboard = ({ inset, style, children }: AboveKeyboardProps) => (
  <View style={[style, !!inset && { paddingBottom: inset }]}>{children}</View>
);

/** Lies on top of the keyboard. */
export const OnKeyboard = View;
