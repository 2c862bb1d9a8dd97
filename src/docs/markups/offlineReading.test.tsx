/*
 * Checks that markups and comments read once can be shown again when the server fails. The page
 * and the comment list are first rendered against a test server, which fills the offline store.
 * They are then unmounted and rendered anew while requests fail, so what appears must come from
 * what was kept.
 */
import { render, screen, waitFor } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { combineReducers, createStore } from 'redux';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { updateDataReducer } from '@/core/updateData';
import { MarkupOfflineStore } from '@/offline/MarkupOfflineStore';
import { freshServer } from '../../../server/testServer';
import { DocMarkupPage } from './DocMarkupPage';
import { MarkupComments } from './MarkupComments';

const server = freshServer('supervisor');
const file = { modelVersionId: 3202, fileId: 4201, type: 'drawing' };
const FIRST = 9001;

/**
 * Each call makes a new redux store and new components, so the second rendering inherits no state
 * from the first. The navigation is an empty object, so the test can't press anything that leads
 * to another page.
 */
const show = () => {
  const store = createStore(combineReducers({ updateData: updateDataReducer }));
  return render(
    <Provider store={store}>
      <DocMarkupPage navigation={{} as Navigation} route={{ params: file }} />
      <MarkupComments place={file} markupId={FIRST} renderMarkup={() => <></>} onDelete={jest.fn()} />
    </Provider>,
  );
};

it('shows markups and comments that were read before, and offers nothing that needs the server', async () => {
  const online = show();
  await screen.findByText(/^入口门宽/);
  await screen.findByText('已核对，以建筑图为准。');
  expect(screen.getAllByText('发表评论')).toHaveLength(2);
  expect(screen.getAllByLabelText('删除评论')).toHaveLength(1);
  // Comments are kept without anybody waiting for it, so the test looks until both are stored
  // before it unmounts.
  await waitFor(async () => {
    const kept = await new MarkupOfflineStore().getCommentList(3202, 4201, FIRST, 0, 15);
    expect(kept?.content).toHaveLength(2);
  });
  online.unmount();

  storage.setOfflineState(false);
  // From here on requests under this path answer 500.
  await server.control('faults', { path: '/tolvex', status: 500 });
  show();
  await screen.findByText(/^入口门宽/);
  await screen.findByText('已核对，以建筑图为准。');
  expect(screen.queryByText('发表评论')).toBeNull();
  expect(screen.queryByLabelText('删除评论')).toBeNull();
});
