/*
 * Makes a page of DocDesignView: the route's menuId decides what it shows, and the route's title
 * heads it, or a fixed one if that is missing.
 */
import type { Navigation } from '@/core/Navigation';
import type { Id } from '@/core/types';
import { DocDesignView } from './DocDesignView';

interface Props {
  navigation: Navigation;
  route: { params?: { title?: string; menuId?: Id } };
}

/** A design phase with a tile of its own. */
export const DocDesignMainPage = Object.assign(
  ({ navigation, route }: Props) => <DocDesignView menuId={route.params?.menuId} navigation={navigation} />,
  { navigationOptions: ({ route }: Props) => ({ title: route.params?.title ?? '设计文档' }) },
);
