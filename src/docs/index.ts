/*
 * Collects the screens of the document area into one table, in which each key leads to a function
 * that returns the component. Whoever looks up a screen must therefore call the entry first and
 * render what comes back. Full pages and the views shown as tabs are kept in separate groups, so a
 * name has to be sought in the right one.
 */
import { DocProjectFavListView } from './lists/DocProjectFavListView';
import { DocProjectTrashListView } from './lists/DocProjectTrashListView';
import { DocFileListView, DocProjectFileListView } from './lists/folderPage';
import { DocMarkupChooseDeptPage } from './markups/DocMarkupChooseDeptPage';
import { DocMarkupChooseUserPage } from './markups/DocMarkupChooseUserPage';
import { DocMarkupDetailPage } from './markups/DocMarkupDetailPage';
import { DocMarkupEditCommentPage } from './markups/DocMarkupEditCommentPage';
import { DocMarkupPage } from './markups/DocMarkupPage';
import { DocMarkupUserSearchPage } from './markups/DocMarkupUserSearchPage';
import { DocCarouselMainPage } from './pages/DocCarouselMainPage';
import { DocDesignMainPage } from './pages/DocDesignMainPage';
import { DocEntryPage } from './pages/DocEntryPage';
import { DocProjectMainPage } from './pages/DocProjectMainPage';
import { DocVersionView } from './pages/DocVersionView';
import { DocFilePreviewPage } from './preview/DocFilePreviewPage';
import { DocIntegrationVersionView } from './preview/DocIntegrationVersionView';
import { SharePage } from './share/SharePage';
import { DocListViewTrans } from './transfer/DocListViewTrans';

/**
 * The functions put off reading the imported names until an entry is called. The imports above are
 * static all the same, so loading this table loads the modules of its screens too. A new screen
 * needs both its import and an entry.
 */
export const docsPackage = {
  pages: {
    DocCarouselMainPage: () => DocCarouselMainPage,
    DocDesignMainPage: () => DocDesignMainPage,
    DocEntryPage: () => DocEntryPage,
    DocFileListView: () => DocFileListView,
    // findOpener passes this same key to findPageByKey, and offers no way to open files when
    // nothing is found under it.
    DocFilePreviewPage: () => DocFilePreviewPage,
    DocListViewTrans: () => DocListViewTrans,
    DocMarkupChooseDeptPage: () => DocMarkupChooseDeptPage,
    DocMarkupChooseUserPage: () => DocMarkupChooseUserPage,
    DocMarkupDetailPage: () => DocMarkupDetailPage,
    DocMarkupEditCommentPage: () => DocMarkupEditCommentPage,
    DocMarkupPage: () => DocMarkupPage,
    DocMarkupUserSearchPage: () => DocMarkupUserSearchPage,
    DocProjectFavListView: () => DocProjectFavListView,
    DocProjectFileListView: () => DocProjectFileListView,
    DocProjectMainPage: () => DocProjectMainPage,
    DocProjectTrashListView: () => DocProjectTrashListView,
    SharePage: () => SharePage,
  },
  /** The tabs of a design phase, as the server's menus name them. */
  views: { DocIntegrationVersionView: () => DocIntegrationVersionView, DocVersionView: () => DocVersionView },
};
