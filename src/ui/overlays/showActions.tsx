import { View } from 'react-native';
import { KLVActionSheet } from './KLVActionSheet';
import { SheetAction, SheetCancel } from './SheetAction';

/** Offers a few things to do; answers the position of the chosen one, or null. */
export const showActions = (texts: string[], cancel = '取消'): Promise<number | null> =>
  new Promise(resolve => {
    let chosen: number | null = null;
    const close = (index: number | null) => {
      chosen = index;
      KLVActionSheet.close(sheet);
    };
    const sheet = KLVActionSheet.show(
      <View>
        {texts.map((text, index) => (
          <SheetAction key={text} text={text} onPress={() => close(index)} />
        ))}
        <SheetCancel text={cancel} onPress={() => close(null)} />
      </View>,
      { onClosed: () => resolve(chosen) },
    );
  });
