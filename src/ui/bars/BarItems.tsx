import { Component, createRef, type ReactNode } from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName } from '../icons/icons';

interface ItemProps {
  text?: string;
  textStyle?: StyleProp<TextStyle>;
  imageSource?: IconName;
  /** Of the picture, on a bar that is not white. */
  color?: string;
  /** What the button does, for those who cannot see the picture. */
  label?: string;
}

const ItemContent = ({ text, textStyle, imageSource, color = AppTheme.navBarTintColor }: ItemProps) => (
  <>
    {imageSource && <Icon name={imageSource} color={color} />}
    {text ? (
      <Text numberOfLines={1} style={[styles.text, textStyle]}>
        {text}
      </Text>
    ) : null}
  </>
);

export const LeftBarItem = ({ onPress, label, ...content }: ItemProps & { onPress(): void }) => (
  <Pressable role="button" accessibilityLabel={label} style={styles.item} onPress={() => onPress()}>
    <ItemContent {...content} />
  </Pressable>
);

type Measured = (x: number, y: number, width: number, height: number) => void;

interface RightProps extends ItemProps {
  onPress(item: RightBarItem): void;
}

/** Its handler gets the item itself, to place a menu under it. */
export class RightBarItem extends Component<RightProps> {
  private anchor = createRef<View>();

  measureInWindow(callback: Measured) {
    this.anchor.current?.measureInWindow(callback);
  }

  render() {
    const { onPress, label, textStyle, ...content } = this.props;
    return (
      <Pressable role="button" accessibilityLabel={label} style={styles.item} onPress={() => onPress(this)}>
        <ItemContent {...content} textStyle={[styles.action, textStyle]} />
        <View ref={this.anchor} collapsable={false} />
      </Pressable>
    );
  }
}

export const TitleBarItem = ({ text, textStyle }: Pick<ItemProps, 'text' | 'textStyle'>) => (
  <Text numberOfLines={1} ellipsizeMode="tail" style={[styles.title, textStyle]}>
    {text}
  </Text>
);

const SpaceBarItem = ({ style }: { style?: StyleProp<ViewStyle> }) => <View style={[styles.space, style]} />;

interface Props {
  navigation?: Navigation;
  /** Asked before going back; the page is left once `done` is called with true. */
  needBack?(done: (isAllowed: boolean) => void): void;
  /** Of the button back. */
  color?: string;
  children?: ReactNode;
}

/** The parts of a page's header; without children, the button back. */
const Bar = ({ navigation, needBack, color, children }: Props) => {
  const goBack = (isAllowed = true) => {
    if (isAllowed) storage.pop(navigation, 1);
  };
  return (
    <View style={styles.bar}>
      {children ?? (
        <LeftBarItem
          imageSource="icon_back_white"
          color={color}
          label="返回"
          onPress={() => (needBack ? needBack(goBack) : goBack())}
        />
      )}
    </View>
  );
};

export const BarItems = Object.assign(Bar, { LeftBarItem, RightBarItem, TitleBarItem, SpaceBarItem });

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center' },
  item: {
    minWidth: AppTheme.touchSize,
    minHeight: AppTheme.touchSize,
    paddingHorizontal: 10,
    flexDirection: 'row',
    justifyContent: 'center',
    alignItems: 'center',
    gap: 4,
  },
  text: { fontSize: 16, color: AppTheme.navBarTintColor },
  action: { color: AppTheme.primaryColor },
  title: {
    flexShrink: 1,
    fontSize: 17,
    fontWeight: 'bold',
    textAlign: 'center',
    color: AppTheme.navBarTintColor,
  },
  space: { width: 8, height: AppTheme.touchSize },
});
