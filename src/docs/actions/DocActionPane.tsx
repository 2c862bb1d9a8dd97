/*
 * Opens sheets of action buttons and hands the key of the pressed one back to the caller. The grid
 * gets its items in the order of the keys, so the index of a press leads back to its key. Both
 * sheets are closed before the caller hears of the press: the plain one at once, the add pane
 * after its buttons have had time to leave.
 */
import { createRef } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';
import { KLVGrid } from '@/ui/lists/KLVGrid';
import type { GridItem } from '@/ui/lists/KLVGridItem';
import { KLVActionSheet } from '@/ui/overlays/KLVActionSheet';
import { paneItems } from './paneItems';
import type { ActionKey } from './privileges';

const DELAY_MS = 50;
/** The buttons of the add pane leave before it closes. */
const LEAVE_MS = 300;

interface PaneTitle {
  title: string;
  isCentred?: boolean;
}

/** Sheets with large buttons for what can be done; nothing opens without an action. */
export const DocActionPane = {
  show(keys: ActionKey[], { title, isCentred }: PaneTitle, onPress: (key: ActionKey) => void): void {
    if (keys.length === 0) return;
    // The items are mapped one to one from the keys; with ['share', 'delete'] index 1 gives
    // 'delete'. Filtering or sorting only one of the two would start the wrong action.
    const press = (_item: GridItem, index: number) => {
      KLVActionSheet.close(sheet);
      onPress(keys[index]);
    };
    const sheet = KLVActionSheet.show(
      <View style={styles.pane}>
        <Text style={[styles.title, isCentred && styles.centred]}>{title}</Text>
        <KLVGrid data={keys.map(key => paneItems[key])} delayUnit={DELAY_MS} onPress={press} />
      </View>,
      { opacity: 0.5 },
    );
  },

  /** What can be put into a folder, over the blurred page. */
  showAdd(keys: ActionKey[], onPress: (key: ActionKey) => void): void {
    if (keys.length === 0) return;
    const grid = createRef<KLVGrid<GridItem>>();
    // For LEAVE_MS the sheet is still there and can be pressed again. The first press wins; later
    // ones are dropped, so that no action runs twice.
    let isLeaving = false;
    const leave = (onLeft?: () => void) => {
      if (isLeaving) return;
      isLeaving = true;
      grid.current?.closeView();
      // Closing the sheet at once would cut off the leaving of the buttons that closeView has
      // started.
      setTimeout(() => {
        KLVActionSheet.close(sheet);
        onLeft?.();
      }, LEAVE_MS);
    };
    const sheet = KLVActionSheet.show(
      <View>
        <KLVGrid
          ref={grid}
          data={keys.map(key => paneItems[key])}
          delayUnit={DELAY_MS}
          onPress={(_item, index) => leave(() => onPress(keys[index]))}
        />
        <Pressable role="button" accessibilityLabel="关闭" style={styles.close} onPress={() => leave()}>
          <Icon name="icon_model_tree_close" />
        </Pressable>
      </View>,
      { modal: true, blur: true },
    );
  },
};

const styles = StyleSheet.create({
  pane: { paddingBottom: 8 },
  title: {
    paddingHorizontal: 16,
    paddingVertical: 14,
    marginBottom: 6,
    fontSize: 15,
    lineHeight: 21,
    color: AppTheme.secondTextColor,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.lineColor,
  },
  centred: { textAlign: 'center' },
  close: { height: 72, justifyContent: 'center', alignItems: 'center' },
});
