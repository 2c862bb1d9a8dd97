import type { NavigationAction } from '@react-navigation/native';
import {
  createStackNavigator,
  type StackNavigationOptions,
  TransitionPresets,
} from '@react-navigation/stack';
import { StyleSheet } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import type { Page, PageEntry } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { hardwareBack } from '@/platform/hardwareBack';
import { platform } from '@/platform/platform';
import { BarItems } from '@/ui/bars/BarItems';
import { isSecondPress } from './leaveApp';
import { routeTable } from './routeTable';
import { countPop, isPop, isRemoveActions, removeRoutes, type StackState } from './stackRouter';

const Stack = createStackNavigator();

const defaultOptions = ({ navigation }: { navigation: unknown }): StackNavigationOptions => ({
  ...TransitionPresets.SlideFromRightIOS,
  headerTitleAlign: 'center',
  headerTitleStyle: { fontSize: 17, fontWeight: 'bold' },
  headerTintColor: AppTheme.navBarTintColor,
  headerStyle: {
    backgroundColor: AppTheme.navBarColor,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.navBarShadowColor,
    elevation: 0,
    shadowOpacity: 0,
  },
  headerLeft: ({ canGoBack }) => canGoBack && <BarItems navigation={navigation as Navigation} />,
  cardStyle: { backgroundColor: AppTheme.pageColor, flex: 1 },
});

const toPage = (entry: PageEntry): Page =>
  typeof entry === 'object' && 'screen' in entry ? entry.screen : entry;

/** Pages name their title, header buttons and the like in a static `navigationOptions`. */
type PageOptions = StackNavigationOptions | ((props: object) => StackNavigationOptions);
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
      if (!isSecondPress()) return state;
      hardwareBack.exitApp();
    }
    const count = countPop(state, action.payload.count);
    return original.getStateForAction(state, { ...action, payload: { count } }, options);
  },
});

interface Props {
  initialRoute: string;
  initialParams?: object;
}

export const AppStack = ({ initialRoute, initialParams }: Props) => (
  <Stack.Navigator
    initialRouteName={initialRoute}
    screenOptions={defaultOptions}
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
