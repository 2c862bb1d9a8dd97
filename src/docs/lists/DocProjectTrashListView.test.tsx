/*
 * Runs the trash page against a test server with more files than one page holds. The newest file
 * is destroyed, so a row from the next page moves up on the server, and then the trash is cleared.
 * The clearing has to go through, because the row that moved up is older than those already seen.
 */
import { fireEvent, render, waitFor } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { Provider } from 'react-redux';
import { combineReducers, createStore } from 'redux';
import type { Navigation } from '@/core/Navigation';
import { updateDataReducer } from '@/core/updateData';
import { Toast } from '@/framework/Toast';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { freshServer } from '../../../server/testServer';
import { DocActionPane } from '../actions/DocActionPane';
import type { DocFolder } from './DocFolder';
import { DocProjectTrashListView } from './DocProjectTrashListView';

const server = freshServer('owner');

afterEach(() => Toast.hide());
const FILES = '/tolvex/doc/containers/3001/files';
/** More than a page of the trash. */
const NAMES = Array.from({ length: 22 }, (_, index) => `会议${index + 1}`);
/**
 * Deleted last, and expected on the first page the list reads.
 */
const NEWEST = NAMES[NAMES.length - 1];

const openTrash = async () => {
  // The header goes to the navigation and not into the rendered page, so the button is drawn
  // separately from the options handed over last.
  const setOptions = jest.fn<void, [{ headerRight(): ReactElement }]>();
  const params = { containerId: 3001, rootFileId: 4000 } as unknown as DocFolder;
  const page = render(
    <Provider store={createStore(combineReducers({ updateData: updateDataReducer }))}>
      <DocProjectTrashListView
        navigation={{ setOptions } as unknown as Navigation}
        route={{ key: '', params }}
      />
    </Provider>,
  );
  // The clear button is set once the list has reported rows, so a row has to be there before the
  // header is used.
  await page.findByText(NEWEST);
  return { page, renderButton: () => render(setOptions.mock.lastCall?.[0].headerRight() as ReactElement) };
};

it('takes what moves up from the next page for nothing new', async () => {
  // Confirms at once, for destroying as well as for clearing.
  jest.spyOn(ActionModal, 'alertConfirm').mockImplementation((_title, _message, _cancel, confirm) => {
    confirm?.onPress?.();
  });
  jest.spyOn(DocActionPane, 'show').mockImplementation((_keys, _head, choose) => choose('destroy'));
  // Awaited one by one, so that the order of the names is also the order of deletion.
  for (const name of NAMES) {
    const { fileId } = await server.ask('owner', 'POST', `${FILES}?fileName=${name}&parentId=4000`);
    await server.ask('owner', 'DELETE', `${FILES}/batch`, { fileIds: [fileId] });
  }
  const { page, renderButton } = await openTrash();
  fireEvent.press(page.getByLabelText(`更多操作 ${NEWEST}`));
  // The row goes when removeRows has heard that the batch is done, so the clearing starts from a
  // list already one row short.
  await waitFor(() => expect(page.queryByText(NEWEST)).toBeNull());
  await server.control('settings', { isPlain: true });
  fireEvent.press(renderButton().getByText('清空'));
  // Had clearSeen taken the moved row for a new one, it would have thrown before the clear
  // request, and this wait would run out.
  await waitFor(async () =>
    expect(await server.control('log')).toContainEqual(
      expect.objectContaining({ path: `${FILES}/trash/clear`, status: 200 }),
    ),
  );
});
