/*
 * Connects `PhotoEditor` to the route: the picture's url comes from the params, a result goes to
 * their `callback` before the page closes, and closing without one leaves the callback uncalled.
 */
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { PhotoEditor } from './PhotoEditor';

interface Props {
  navigation: Navigation;
  route: { params: { url: string; callback(result: unknown): void } };
}

/** Hands the edited picture to whoever opened the page. */
const Page = ({ navigation, route }: Props) => {
  const close = () => storage.goBack(navigation);
  const use = (result: unknown) => {
    route.params.callback(result);
    close();
  };
  return <PhotoEditor url={route.params.url} close={close} useImage={use} />;
};

export const EditPhotoPage = Object.assign(Page, {
  navigationOptions: { headerShown: false, cardStyle: { flex: 1, backgroundColor: '#000000' } },
});
