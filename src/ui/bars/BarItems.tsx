/*
 * Builds the parts of a page's header: pressable items left and right, a title, a gap, and the row
 * that holds them. Left and right items share ItemContent for picture and text; the right one adds
 * a look chosen from its words. Its press handler receives the instance, whose measureInWindow
 * tells a menu where to stand. A row without children shows a button back, which asks needBack
 * first if there is one, then pops one page through storage.
 */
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
import { AppTheme, readable } from '@/framework/AppTheme';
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

const isAddition = (imageSource?: IconName) =>
  imageSource === 'icon_module_create_white' || imageSource === 'icon_doc_new_folder';

const colorOf = (imageSource?: IconName) =>
  isAddition(imageSource) ? AppTheme.primaryColor : AppTheme.navBarTintColor;

/**
 * A colour left out is chosen by the picture's name; a given one wins. An empty text draws no Text
 * at all, just as a missing one.
 */
const ItemContent = ({ text, textStyle, imageSource, color = colorOf(imageSource) }: ItemProps) => (
  <>
    {imageSource && <Icon name={imageSource} color={color} />}
    {text ? (
      <Text
        numberOfLines={1}
        maxFontSizeMultiplier={AppTheme.headerTextScale}
        style={[styles.text, textStyle]}
      >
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
  disabled?: boolean;
  onPress(item: RightBarItem): void;
}

const COMPLETIONS = ['完成', '保存', '提交', '确定', '发送', '下一步'];

/** The words say what a button does, so that the same one looks alike on every page. */
const lookOf = ({ text = '', disabled }: RightProps) => {
  // Matches the beginning, so 删除图片 counts as a deletion too. The completions below must match
  // whole: 保存草稿 is none.
  if (/^(删除|移除|清空|清除)/.test(text)) return styles.deletion;
  // Gives false for other words, which a style array ignores. The waiting colours stand after the
  // completion's and so replace them while disabled.
  return COMPLETIONS.includes(text) && [styles.completion, disabled && styles.waiting];
};

/** Its handler gets the item itself, to place a menu under it. */
export class RightBarItem extends Component<RightProps> {
  /**
   * Sits on an empty view after the content. Since the row centres its items, it marks the end of
   * the content at the button's middle height, not the button's outer edge. The
   * collapsable={false} there keeps Android from dropping a view that draws nothing, which would
   * leave nothing to measure.
   */
  private anchor = createRef<View>();

  /**
   * While the item is not mounted, the callback is never called.
   */
  measureInWindow(callback: Measured) {
    this.anchor.current?.measureInWindow(callback);
  }

  render() {
    // Takes out what the content must not get; lookOf still reads the whole props, as it needs
    // disabled. Its look stands last and so wins over textStyle.
    const { onPress, label, textStyle, disabled, ...content } = this.props;
    return (
      <Pressable
        role="button"
        accessibilityLabel={label}
        disabled={disabled}
        style={styles.item}
        onPress={() => onPress(this)}
      >
        <ItemContent {...content} textStyle={[styles.action, textStyle, lookOf(this.props)]} />
        <View ref={this.anchor} collapsable={false} />
      </Pressable>
    );
  }
}

export const TitleBarItem = ({ text, textStyle }: Pick<ItemProps, 'text' | 'textStyle'>) => (
  <Text
    numberOfLines={1}
    ellipsizeMode="tail"
    maxFontSizeMultiplier={AppTheme.headerTextScale}
    style={[styles.title, textStyle]}
  >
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
  // Serves as needBack's callback as well: false keeps the page, true pops it, and a call without
  // an argument, as made when there is no needBack, pops too.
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

/**
 * Hangs the parts on Bar itself, so that one import gives both the row and its items.
 */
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
  completion: {
    paddingVertical: 5,
    paddingHorizontal: 14,
    borderRadius: 16,
    overflow: 'hidden',
    fontSize: 15,
    lineHeight: 22,
    fontWeight: '600',
    color: '#FFFFFF',
    backgroundColor: AppTheme.btnPrimaryColor,
  },
  waiting: { color: AppTheme.textColor, backgroundColor: AppTheme.waitingColor },
  deletion: { color: readable(AppTheme.todoColor) },
  title: {
    flexShrink: 1,
    fontSize: 17,
    fontWeight: 'bold',
    textAlign: 'center',
    color: AppTheme.navBarTintColor,
  },
  space: { width: 8, height: AppTheme.touchSize },
});
