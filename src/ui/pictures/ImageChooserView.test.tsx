/*
 * Checks how the photo chooser adds, counts, uploads and deletes pictures inside a form that feeds
 * each change back to it. Picking, moving files and page changes are mocked, so the tests decide
 * what the album returns and when a file is in place. Expectations look both at the tiles on the
 * screen and at the list the form holds. The clock is fake, and open overlays are hidden before
 * the real one returns.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Component } from 'react';
import type { PickedFile } from '@/api/attachment';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { OverlayHost, overlay } from '@/framework/overlay';
import { Toast } from '@/framework/Toast';
import { deviceEvents } from '@/platform/deviceEvents';
import { files as device } from '@/platform/files';
import { type PickedEntry, photoManager } from '@/platform/photoManager';
import { type BigImageParams, BigImageViewPage } from './BigImageViewPage';
import { ImageChooserView } from './ImageChooserView';

/**
 * The name doubles as `md5`, so photos of different names count as different.
 */
const entry = (name: string): PickedEntry => ({ path: `/photos/${name}`, name, length: 1000, md5: name });
const stored = (objectId: string): PickedFile => ({
  objectId,
  name: objectId,
  length: 1,
  url: `https://x/${objectId}`,
});

/** A form that keeps its photos, and draws itself again whenever they change. */
class Form extends Component<{ files: PickedFile[] }, { files: PickedFile[] }> {
  state = { files: this.props.files };

  render() {
    return (
      <>
        <ImageChooserView files={this.state.files} onChange={files => this.setState({ files })} />
        <OverlayHost />
      </>
    );
  }
}

const openForm = (files: PickedFile[]) => {
  const form = render(<Form files={files} />);
  // Reads the state when it is called, so one function gives the list before and after a change.
  return () => form.UNSAFE_getByType(Form).instance.state.files as PickedFile[];
};

const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));

/**
 * Needs the add tile on the screen, which is gone once the form is full. The asynchronous `act`
 * lets the picked photos arrive before time moves on.
 */
const addFromAlbum = async (names: string[]) => {
  jest.spyOn(photoManager, 'pickerImages').mockResolvedValueOnce(names.map(entry));
  fireEvent.press(screen.getByLabelText('添加图片'));
  await act(async () => fireEvent.press(screen.getByText('相册')));
  pass(1000);
};

const tiles = () => screen.queryAllByLabelText(/^图片\d$/).length;

beforeEach(() => {
  jest.useFakeTimers();
  // The clock of the device's files stands still, too.
  jest.spyOn(device, 'move').mockResolvedValue();
});

afterEach(() => {
  act(() => overlay.hideAll());
  pass(1000);
  jest.useRealTimers();
});

it('takes no more photos than there is room for', async () => {
  const given = [stored('a'), stored('b')];
  const files = openForm(given);
  // Two more would make four where three fit. The whole pick is refused, not cut down to one, so
  // two tiles remain.
  await addFromAlbum(['c', 'd']);
  expect(screen.getByText('数量超过限制')).toBeTruthy();
  expect(tiles()).toBe(2);

  fireEvent.press(screen.getByText('知道了'));
  await addFromAlbum(['c']);
  expect(tiles()).toBe(3);
  expect(screen.queryByLabelText('添加图片')).toBeNull();
  expect(files()).toHaveLength(3);
  // The chooser hands over a new list and leaves the given one alone.
  expect(given).toHaveLength(2);
});

it('shows the progress of an upload on its own tile, until shortly after the end', async () => {
  const files = openForm([stored('a')]);
  await addFromAlbum(['b', 'c']);
  const transfer: { onProgress?(sent: number, total: number): void; onFinish?(): void } = {};
  // The event carries the key of b's file, and the listening tile puts its handlers into
  // `transfer`. 250 of 1000 gives 25, on one bar, as c hears nothing.
  act(() => deviceEvents.emit('uploadProcessStart', files()[1].randomKey, transfer));
  act(() => transfer.onProgress?.(250, 1000));
  expect(screen.getAllByRole('progressbar').map(bar => bar.props['aria-valuenow'])).toEqual([25]);
  act(() => transfer.onFinish?.());
  pass(500);
  expect(screen.queryAllByRole('progressbar')).toHaveLength(0);
});

it('deletes from the viewer', async () => {
  // The page is not opened; its params are taken from the call and given to a viewer drawn by
  // hand.
  const pushNext = jest.spyOn(storage, 'pushNext').mockImplementation(() => undefined);
  const files = openForm([stored('a'), stored('b'), stored('c')]);
  fireEvent.press(screen.getByLabelText('图片2'));
  const params = pushNext.mock.calls[0][2] as unknown as BigImageParams;

  const viewer = render(
    <BigImageViewPage navigation={{ goBack: jest.fn() } as unknown as Navigation} route={{ params }} />,
  );
  expect(viewer.getByText('2/3')).toBeTruthy();
  // Calls `deleteImage` with index 1, which reaches the form still mounted beside the viewer.
  fireEvent.press(viewer.getByLabelText('删除'));
  expect(viewer.getByText('1/2')).toBeTruthy();
  expect(files().map(file => file.objectId)).toEqual(['a', 'c']);
});

it('keeps a new photo when the form is drawn again with its old list', async () => {
  // Without `onChange` nobody adds b to this list, so the chooser has to remember it by itself.
  const given = [stored('a')];
  const row = (
    <>
      <ImageChooserView files={given} />
      <OverlayHost />
    </>
  );
  const form = render(row);
  await addFromAlbum(['b']);
  form.rerender(row);
  expect(tiles()).toBe(2);
});

it('covers the form until the photo is in it', async () => {
  // Filled in as soon as the promise is made, and lets the test decide when the move ends.
  let endMove = () => {};
  jest.spyOn(device, 'move').mockReturnValue(
    new Promise(resolve => {
      endMove = resolve;
    }),
  );
  const uncover = jest.spyOn(Toast, 'hide');
  const files = openForm([]);
  jest.spyOn(photoManager, 'pickerImages').mockImplementationOnce(async cover => {
    cover();
    return [entry('a')];
  });
  fireEvent.press(screen.getByLabelText('添加图片'));
  // Forgets earlier calls, so that those after the pick alone are counted.
  uncover.mockClear();
  await act(async () => fireEvent.press(screen.getByText('相册')));
  // The photo is picked but not moved yet: the form is empty and the cover still up. Once the move
  // ends, both come to one.
  expect([files().length, uncover.mock.calls.length]).toEqual([0, 0]);
  await act(async () => endMove());
  expect([files().length, uncover.mock.calls.length]).toEqual([1, 1]);
});
