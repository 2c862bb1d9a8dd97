import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { BarItems } from '@/ui/bars/BarItems';

/** Ends a form from the header, in one way or the other. */
export const saveHeader = (navigation: Navigation, save: () => void) => ({
  headerLeft: () => <BarItems.LeftBarItem text="取消" onPress={() => storage.goBack(navigation)} />,
  headerRight: () => <BarItems.RightBarItem text="保存" onPress={save} />,
});
