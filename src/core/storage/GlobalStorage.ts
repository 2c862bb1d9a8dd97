import { CommonActions } from '@react-navigation/native';
import type { Navigation, RouteParams } from '@/core/Navigation';
import { AppStorage } from './AppStorage';

const resetTo = (routes: { name: string; params?: RouteParams }[]) =>
  CommonActions.reset({ index: routes.length - 1, routes });

export class GlobalStorage extends AppStorage {
  /** Signs out on the way. Does nothing while the login page shows, or before any page has registered. */
  gotoLogin(navigation?: Navigation | null): void {
    if (this.currentRouteName === 'LoginPage') return;
    const target = navigation ?? this.homeNavigation;
    if (!navigation) this.homeNavigation = null;
    if (!target) return;
    this.saveLoginToken('', '0');
    target.dispatch(resetTo([{ name: 'LoginPage' }]));
  }

  /** Of the project or of the enterprise portal, whichever the user is in. */
  gotoHomePage(navigation?: Navigation | null, params: RouteParams = {}): void {
    const route = this.isEnterprisePortal() ? 'EnterpriseHomePage' : 'HomePage';
    (navigation ?? this.homeNavigation)?.dispatch(resetTo([{ name: route, params }]));
  }

  /** Whoever has chosen nothing yet begins with that: nobody goes back to a login page that has let him in. */
  gotoHomeMain(navigation?: Navigation | null, route: RouteName = 'HomePage'): void {
    if (this.hasChoose()) return this.replaceNext(navigation, route, {});
    (navigation ?? this.homeNavigation)?.dispatch(resetTo([{ name: 'ChoosePage', params: { root: true } }]));
  }

  gotoSwitchProject(navigation?: Navigation | null): void {
    const params = { tenantId: this.loadLastTenant(), id: this.loadTenant() };
    (navigation ?? this.homeNavigation)?.dispatch(
      resetTo([
        { name: 'TenantPage', params: { change: false } },
        { name: 'ProjectsPage', params },
      ]),
    );
  }
}
