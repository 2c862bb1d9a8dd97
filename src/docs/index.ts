import { DocProjectFavListView } from './lists/DocProjectFavListView';
import { DocProjectTrashListView } from './lists/DocProjectTrashListView';
import { DocFileListView, DocProjectFileListView } from './lists/folderPage';
import { DocCarouselMainPage } from './pages/DocCarouselMainPage';
import { DocDesignMainPage } from './pages/DocDesignMainPage';
import { DocEntryPage } from './pages/DocEntryPage';
import { DocProjectMainPage } from './pages/DocProjectMainPage';
import { DocVersionView } from './pages/DocVersionView';
import { SharePage } from './share/SharePage';
import { DocListViewTrans } from './transfer/DocListViewTrans';

export const docsPackage = {
  pages: {
    DocCarouselMainPage,
    DocDesignMainPage,
    DocEntryPage,
    DocFileListView,
    DocListViewTrans,
    DocProjectFavListView,
    DocProjectFileListView,
    DocProjectMainPage,
    DocProjectTrashListView,
    SharePage,
  },
  /** The tabs of a design phase, as the server's menus name them. */
  views: { DocVersionView },
};
