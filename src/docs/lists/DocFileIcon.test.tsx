/*
 * Checks the choice of an icon by file name, and how DocFileIcon behaves while a file is being
 * converted. The two services are mocked and the clock is faked, so each test queues the server's
 * answers and then moves time on by whole refresh intervals.
 */
import { act, render, screen } from '@testing-library/react-native';
import { CONVERT_STATUS_REFRESH_INTERVAL } from '@/framework/constants';
import { getDocFileConversions } from '@/services/documents/docsListService';
import { getThumbnailUrl } from '@/services/documents/docsRootService';
import { DocFileIcon } from './DocFileIcon';
import { findFileIcon } from './findFileIcon';

jest.mock('@/services/documents/docsListService');
jest.mock('@/services/documents/docsRootService');

const conversions = jest.mocked(getDocFileConversions);
const thumbnails = jest.mocked(getThumbnailUrl);

// The cases cover several dots, capitals, no extension and no name. "constructor" is a property
// that plain objects inherit, so a bare lookup by extension would find a function there instead of
// no icon.
it.each([
  ['a.b.PDF', 'icon_doc_file_pdf'],
  ['图纸.dwg', 'icon_doc_file_dwg'],
  ['folder', 'icon_blueprint_file'],
  ['README', 'icon_doc_file_other'],
  ['x.constructor', 'icon_doc_file_other'],
  [undefined, 'icon_doc_file_other'],
])('draws %s with %s', (name, expected) => {
  expect(findFileIcon(name)).toBe(expected);
});

describe('while the server converts a file', () => {
  // The clock must be faked before an icon is rendered, since mounting already sets the first
  // timer. The reset also drops answers that an earlier test queued or left as default.
  beforeEach(() => {
    jest.useFakeTimers();
    jest.resetAllMocks();
    thumbnails.mockResolvedValue('http://x/a.png');
  });
  afterEach(() => jest.useRealTimers());

  // The asynchronous form lets promises settle between timers, so an answer can set the next
  // timer; act applies the state changes before the test looks.
  const wait = () => act(() => jest.advanceTimersByTimeAsync(CONVERT_STATUS_REFRESH_INTERVAL));
  const open = (onUpdate = jest.fn()) => {
    const { unmount } = render(
      <DocFileIcon ext="a.rvt" containerId={1} fileId={2} convertStatus="converting" onUpdate={onUpdate} />,
    );
    return { onUpdate, unmount };
  };

  it('asks until the file is ready, over a question that another icon has overtaken', async () => {
    conversions.mockResolvedValueOnce(undefined);
    conversions.mockResolvedValueOnce({ state: 'converting' });
    conversions.mockResolvedValueOnce({ state: 'success' });
    const { onUpdate } = open();
    await wait();
    // By now undefined and "converting" have been received, and both lead to another question.
    await wait();
    expect(screen.getByLabelText('转换中')).toBeTruthy();
    expect(thumbnails).not.toHaveBeenCalled();
    await wait();
    // One interval more than there are answers: the count of three below proves that success stops
    // the timer.
    await wait();
    expect(screen.queryByLabelText('转换中')).toBeNull();
    expect([conversions.mock.calls.length, thumbnails.mock.calls.length, onUpdate.mock.calls.length]).toEqual(
      [3, 1, 1],
    );
  });

  it('ends with a failure, and with the icon', async () => {
    conversions.mockResolvedValue({ state: 'failed' });
    const { onUpdate } = open();
    await wait();
    expect(screen.getByLabelText('转换失败')).toBeTruthy();
    // This second icon leaves before its first interval is over, so the single question counted
    // below is the first icon's. The onUpdate counted is the first icon's as well.
    const { unmount } = open();
    unmount();
    await wait();
    expect([conversions.mock.calls.length, onUpdate.mock.calls.length]).toEqual([1, 0]);
  });
});
