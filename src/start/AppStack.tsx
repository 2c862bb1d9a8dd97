/*
 * Builds the app's page stack from the route table and gives the pages a common header, frame and
 * slide. Each route's entry is reduced to its page component, whose static options are laid over
 * the defaults. Going back passes through an extended router, which handles removals itself and
 * adjusts the count of a pop before the library carries it out. Transition listeners report when
 * an opening page starts to move and when it rests.
 */
import type { NavigationAction } from '@react-navigation/native';
import {
  createStackNavigator,
  type StackNavigationOptions,
  TransitionPresets,
} from '@react-navigation/stack';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { pageMoves, pageRests } from '@/core/callOnceInInterval';
import type { Navigation } from '@/core/Navigation';
import type { Page, PageEntry } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { hardwareBack } from '@/platform/hardwareBack';
import { platform } from '@/platform/platform';
import { AboveSystemBar } from '@/platform/systemBar';
import { BarItems } from '@/ui/bars/BarItems';
import { HeaderTitle } from '@/ui/bars/HeaderTitle';
import { roomForButtons } from '@/ui/bars/roomForButtons';
import { isSecondPress } from './leaveApp';
import { routeTable } from './routeTable';
import { countPop, isPop, isRemoveActions, removeRoutes, type StackState } from './stackRouter';

const Stack = createStackNavigator();

const defaultOptions = ({ navigation }: { navigation: unknown }): StackNavigationOptions => ({
  ...TransitionPresets.SlideFromRightIOS,
  headerTitleAlign: 'center',
  headerTitle: HeaderTitle,
  ...roomForButtons(1),
  headerTintColor: AppTheme.navBarTintColor,
  headerStyle: {
    backgroundColor: AppTheme.navBarColor,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.navBarShadowColor,
    elevation: 0,
    shadowOpacity: 0,
  },
  // The first page of the stack has nothing to go back to and so gets no buttons here.
  headerLeft: ({ canGoBack }) => canGoBack && <BarItems navigation={navigation as Navigation} />,
  // It shows below the page: most end in a white bar.
  cardStyle: { backgroundColor: AppTheme.cardColor, flex: 1 },
});

const toPage = (entry: PageEntry): Page =>
  typeof entry === 'object' && 'screen' in entry ? entry.screen : entry;

/** Pages name their title, header buttons and the like in a static `navigationOptions`. */
type PageOptions = StackNavigationOptions | ((props: object) => StackNavigationOptions);
/**
 * The static is read inside the returned function, at each evaluation, so options that a page
 * gains later show with the next render.
 */
const optionsOf = (page: Page) => (props: object) => {
  const { navigationOptions } = page as { navigationOptions?: PageOptions };
  return typeof navigationOptions === 'function' ? navigationOptions(props) : (navigationOptions ?? {});
};

/** Adds the app's own ways back to the library's router. */
// biome-ignore lint/suspicious/noExplicitAny: the library's router types are generic over its own actions.
const extendRouter = (original: any) => ({
  getStateForAction(state: StackState, action: NavigationAction, options: object) {
    if (isRemoveActions(action)) return removeRoutes(state, action);
    if (!isPop(action)) return original.getStateForAction(state, action, options);
    if (platform.os === 'web' && state.routes.length === 1) {
      // Returning the same state counts as handled: with one page left in the browser, the first
      // press changes nothing, and only a second one goes on to leave the app.
      if (!isSecondPress()) return state;
      hardwareBack.exitApp();
    }
    // The requested count is replaced by what `countPop` finds for this state; the rest of the
    // action reaches the library unchanged.
    const count = countPop(state, action.payload.count);
    return original.getStateForAction(state, { ...action, payload: { count } }, options);
  },
});

interface Transition {
  data: { closing: boolean };
}

const transitionListeners = {
  // A closing page stops at the `||`, so moves and rests are reported for opening pages only.
  transitionStart: ({ data }: Transition) => data.closing || pageMoves(),
  transitionEnd: ({ data }: Transition) => data.closing || pageRests(),
};

const renderPage = ({ children }: { children: ReactNode }) => (
  <AboveSystemBar>
    <View style={styles.page}>{children}</View>
  </AboveSystemBar>
);

interface Props {
  initialRoute: string;
  initialParams?: object;
}

/**
 * Only the starting route receives `initialParams`. The library reads the initial route when the
 * navigator mounts, so a changed start needs a new mount, which AppNavigator brings about with a
 * new key.
 */
export const AppStack = ({ initialRoute, initialParams }: Props) => (
  <Stack.Navigator
    initialRouteName={initialRoute}
    screenOptions={defaultOptions}
    screenListeners={transitionListeners}
    screenLayout={renderPage}
    UNSTABLE_router={extendRouter}
  >
    {Object.entries(routeTable).map(([name, entry]) => (
      <Stack.Screen
        key={name}
        name={name}
        component={toPage(entry)}
        options={optionsOf(toPage(entry))}
        initialParams={name === initialRoute ? initialParams : undefined}
      />
    ))}
  </Stack.Navigator>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
});
