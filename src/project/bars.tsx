/*
 * Makes the parts that pages hand to navigation.setOptions as headerLeft or headerRight. Each
 * maker returns a component and not an element, so the bar draws it when it needs it and the
 * handler runs only on a tap. formBar pairs a cancel item that goes back with a text item for the
 * form's action.
 */
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { BarItems } from '@/ui/bars/BarItems';

/** What a page's title bar takes as its left or right part. */
type BarPart = () => React.ReactElement;

export const textItem =
  (text: string, onPress: () => void, disabled = false): BarPart =>
  () => (
    <BarItems>
      <BarItems.RightBarItem text={text} disabled={disabled} onPress={() => onPress()} />
    </BarItems>
  );

export const addItem =
  (label: string, onPress: () => void): BarPart =>
  () => (
    <BarItems>
      <BarItems.RightBarItem imageSource="icon_module_create_white" label={label} onPress={() => onPress()} />
    </BarItems>
  );

/**
 * The handler is passed on as it stands and gets whatever the bar item hands over; the makers
 * above call theirs without arguments.
 */
export const cancelItem =
  (onPress: () => void): BarPart =>
  () => (
    <BarItems>
      <BarItems.LeftBarItem text="取消" onPress={onPress} />
    </BarItems>
  );

/** The bar of a form. */
export const formBar = (navigation: Navigation, action: string, onPress: () => void) => ({
  headerLeft: cancelItem(() => storage.goBack(navigation)),
  headerRight: textItem(action, onPress),
});
