/*
 * Gathers the kit's pages and reducers in one object, so that they can be registered together.
 * Each page stands behind a function that returns its component; the reducers are handed over
 * directly, cast to the plain `Reducer` type.
 */
import type { Reducer } from 'redux';
import { BigImageViewPage } from './pictures/BigImageViewPage';
import { EditPhotoPage } from './pictures/EditPhotoPage';
import { searchReducer } from './search/searchState';
import { ShowSignPage } from './signature/ShowSignPage';
import { SignPage } from './signature/SignPage';
import { UserListPage } from './userPicker/UserListPage';
import { userListReducer } from './userPicker/userList';

/** The kit's own pages. Widgets are imported one by one from their files. */
export const uiPackage = {
  pages: {
    // The imports above are static, so these functions put off the lookup of a page, not its
    // loading.
    BigImageViewPage: () => BigImageViewPage,
    EditPhotoPage: () => EditPhotoPage,
    ShowSignPage: () => ShowSignPage,
    SignPage: () => SignPage,
    UserListPage: () => UserListPage,
  },
  reducers: { search: searchReducer as Reducer, userListReducer: userListReducer as Reducer },
};
