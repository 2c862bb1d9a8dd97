/*
 * Holds the header parts that the document pages share. A page describes its mode as
 * HeaderOptions, and showHeader lays these over a set of defaults before they reach the
 * navigation. The other functions build such options or a left side for them.
 */
import type { ReactNode } from 'react';
import { callOnceInInterval } from '@/core/callOnceInInterval';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { BarItems } from '@/ui/bars/BarItems';
import { HeaderTitle } from '@/ui/bars/HeaderTitle';
import { roomForButtons } from '@/ui/bars/roomForButtons';

export interface HeaderOptions {
  title?: string;
  headerTitle?: () => ReactNode;
  headerLeft?: () => ReactNode;
  headerRight?: () => ReactNode;
}

/** All parts are named: those of the last mode would stay otherwise. */
export const showHeader = (navigation: Navigation, options: HeaderOptions): void =>
  navigation.setOptions({
    headerTitle: HeaderTitle,
    headerRight: undefined,
    // The options are spread later and win, even with undefined: a mode content with this left bar
    // has to leave `headerLeft` out altogether.
    headerLeft: () => <BarItems navigation={navigation} />,
    ...roomForButtons(2),
    ...options,
  });

/** While files are being selected. */
export const selectionHeader = (count: number, onAll: () => void, onCancel: () => void): HeaderOptions => ({
  title: count > 0 ? `选中${count}项` : '请选择文件',
  // Takes the place of the way back for as long as the selection lasts.
  headerLeft: () => (
    <BarItems>
      <BarItems.LeftBarItem text="全选" onPress={onAll} />
    </BarItems>
  ),
  headerRight: () => (
    <BarItems>
      <BarItems.RightBarItem text="取消" onPress={onCancel} />
    </BarItems>
  ),
});

interface AddButton {
  label: string;
  text?: string;
  icon: 'icon_module_create_white' | 'icon_doc_new_folder';
  /**
   * Called by way of callOnceInInterval, unlike the back button's handler.
   */
  onPress(): void;
}

/** The way back, and beside it what can be put into the folder. */
export const backAndAdd = (navigation: Navigation, add?: AddButton) => () => (
  <BarItems>
    <BarItems.LeftBarItem
      imageSource="icon_back_white"
      label="返回"
      onPress={() => storage.pop(navigation, 1)}
    />
    {add && (
      <BarItems.LeftBarItem
        text={add.text}
        imageSource={add.icon}
        label={add.label}
        onPress={() => callOnceInInterval(add.onPress)}
      />
    )}
  </BarItems>
);
