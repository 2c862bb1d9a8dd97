/*
 * Watches FolderEntries with fake timers and a mocked readFolder while one file is converting, and
 * then once it is converted. The number of reads shows that the waits grow, the screen whether the
 * file is listed.
 */
import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import type { DocFileItem } from '@/services/documents/docsListService';
import type { DocFolder } from './DocFolder';
import type { DocStore } from './DocStore';
import { FolderEntries } from './FolderEntries';
import { readFolder } from './readFolder';

jest.mock('./readFolder');

const file = (convertStatus: string) => [{ fileId: 1, name: '平面.dwg', convertStatus } as DocFileItem];
const store = { hasTiles: () => false, renderEmptyView: () => <Text>暂无文件</Text> } as unknown as DocStore;
const ignore = () => undefined;

/**
 * The async form lets the awaited reads settle between timers; each next look is set only after
 * the one before has answered.
 */
const pass = (minutes: number) => act(() => jest.advanceTimersByTimeAsync(minutes * 60_000));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

it('shows a file once the server has converted it, and asks ever less often for one that hangs', async () => {
  const read = jest.mocked(readFolder).mockResolvedValue(file('converting'));
  const folder = { containerId: 1, fileId: 2 } as DocFolder;
  render(
    <FolderEntries
      folder={folder}
      store={store}
      handlersOf={() => ({})}
      onItems={ignore}
      onCarried={ignore}
    />,
  );
  await pass(1);
  expect(read.mock.calls.length).toBeGreaterThan(4);
  await pass(59);
  // At a steady pace the hour would bring some sixty times the looks of the first minute.
  expect(read.mock.calls.length).toBeLessThan(20);
  expect(screen.getByText('暂无文件')).toBeTruthy();
  read.mockResolvedValue(file('success'));
  // The wait has grown by half with each look, so the next one may be far off.
  await pass(60);
  expect(screen.getByText('平面.dwg')).toBeTruthy();
});
