/*
 * Gathers the pages and section views of the home area into one package, keyed by name. The values
 * written here are functions that return a component, so a reader of the tables has to call the
 * entry to get it.
 */
import { EnterpriseHomePage } from './EnterpriseHomePage';
import { EnterpriseMainPage } from './EnterpriseMainPage';
import { HomePage } from './HomePage';
import { infoPages } from './info';
import { MainPage } from './MainPage';
import { MyPage } from './MyPage';
import { MyProjectSectionView } from './MyProjectSectionView';
import { messagePages } from './messages';
import { PlanTrackingSectionView } from './PlanTrackingSectionView';
import { SettingPage } from './SettingPage';
import { SubscribePage } from './SubscribePage';
import { SearchPage } from './search/SearchPage';
import { CommonApplicationSectionView, FollowSectionView } from './sectionViews';
import { TaskPage } from './TaskPage';

/**
 * The two spreads stand first, so a page named below them would replace one of the same name from
 * infoPages or messagePages. Two keys can share a component, as BaseSearchPage and SearchPage do.
 */
export const homePackage = {
  pages: {
    ...infoPages,
    ...messagePages,
    // By itself it has nothing to look in.
    BaseSearchPage: () => SearchPage,
    EnterpriseHomePage: () => EnterpriseHomePage,
    EnterpriseMainPage: () => EnterpriseMainPage,
    HomePage: () => HomePage,
    MainPage: () => MainPage,
    MyPage: () => MyPage,
    SearchPage: () => SearchPage,
    SettingPage: () => SettingPage,
    SubscribePage: () => SubscribePage,
    TaskPage: () => TaskPage,
  },
  views: {
    CommonApplicationSectionView: () => CommonApplicationSectionView,
    FollowSectionView: () => FollowSectionView,
    MyProjectSectionView: () => MyProjectSectionView,
    PlanTrackingSectionView: () => PlanTrackingSectionView,
  },
};
