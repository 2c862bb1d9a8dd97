/*
 * Renders the quality detail page against a test server and checks what the user sees, then tests
 * the next step and the rows without rendering. Pages of one test share a store, which is made
 * anew before each test, and a fake navigation tells each page whether it is on top. A page must
 * be rendered before its focus is called, because the page itself registers the listener.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { applyMiddleware, combineReducers, createStore } from 'redux';
import { thunk } from 'redux-thunk';
import { findNextStep } from '@/bills/nextStep';
import type { InspectionInfo } from '@/core/billTypes';
import type { Page } from '@/core/storage';
import { storage } from '@/core/storage';
import { updateData, updateDataReducer } from '@/core/updateData';
import { CREATE_TYPE_RECTIFY, CREATE_TYPE_REVIEW } from '@/framework/constants';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { freshServer } from '../../server/testServer';
import { qualityDetail, qualityDetailFeature } from './qualityDetail';
import { qualityList } from './qualityList';

const server = freshServer('supervisor');
const DetailPage = qualityDetailFeature.pages.QualityDetailPage() as Page;
const CRACK = '地下室顶板沿后浇带出现贯通裂缝，长约 2 米，有渗水痕迹。';
const REBAR = '剪力墙水平筋间距偏大，局部达到 250 mm。';

const openStore = () =>
  createStore(
    combineReducers({ ...qualityDetailFeature.reducers, updateData: updateDataReducer }),
    applyMiddleware(thunk),
  );
let store: ReturnType<typeof openStore>;

/** A page on the stack: `focus` brings it to the top. */
const openPage = (id: number) => {
  let isFocused = true;
  // Holds the listener that was registered last, whatever its event, and is unset until then.
  let onFocus: () => void;
  const dispatch = jest.fn();
  const navigation = {
    dispatch,
    // This key comes back as the target of the POP action that closes the page.
    getState: () => ({ key: 'stack' }),
    isFocused: () => isFocused,
    setOptions: jest.fn(),
    addListener: (_event: string, listener: () => void) => {
      onFocus = listener;
      return () => undefined;
    },
  };
  const route = { params: { item: { value: { id, inspectionType: 'inspection' } } } };
  // The element is keyed by the bill's id, so React keeps the lower page mounted with its state
  // while another page is added and removed.
  return {
    dispatch,
    element: <DetailPage key={id} navigation={navigation} route={route} />,
    blur: () => {
      isFocused = false;
    },
    focus: () => {
      isFocused = true;
      onFocus();
    },
  };
};

const show = (...pages: ReturnType<typeof openPage>[]) => (
  <Provider store={store}>{pages.map(({ element }) => element)}</Provider>
);
/**
 * Counts since the server's log began, so a test has to compare two readings.
 */
const detailLoads = async () =>
  (await server.control('log')).filter(({ path }: { path: string }) => path.includes('/detail')).length;

beforeEach(() => {
  store = openStore();
});

it('shows its own bill again after a page above it has shown another', async () => {
  const below = openPage(9001);
  render(show(below));
  await screen.findByText(CRACK);
  below.blur();
  const above = openPage(9002);
  screen.rerender(show(below, above));
  await screen.findByText(REBAR);
  // Both pages are still mounted, so the covered page must not show its bill either.
  expect(screen.queryByText(CRACK)).toBeNull();
  const before = await detailLoads();
  // The upper page is on top now and loads again; the lower one does so only on focus, which makes
  // two loads. The void keeps the result of dispatch from act, which would treat a returned
  // promise as asynchronous work.
  act(() => void store.dispatch(updateData()));
  screen.rerender(show(below));
  act(below.focus);
  await screen.findByText(CRACK);
  expect(screen.queryByText(REBAR)).toBeNull();
  // One for each page that was on top when the data had changed.
  expect((await detailLoads()) - before).toBe(2);
});

it('is closed with its bill, also when a message has opened another page above', async () => {
  storage.setActionRights('Domvale_Integration_Quality_Check', ['ModifySelf', 'DeleteSelf']);
  jest
    .spyOn(ActionModal, 'alertConfirm')
    .mockImplementation((_title, _text, _cancel, confirm) => void confirm?.onPress?.());
  const page = openPage(9003);
  render(show(page));
  fireEvent.press(await screen.findByText('删除'));
  // The page loses the focus after the deletion was confirmed but before it is closed, as if
  // another page had opened meanwhile.
  page.blur();
  await waitFor(() => expect(page.dispatch).toHaveBeenCalled(), { timeout: 10_000 });
  // One POP with the stack's own key as its target: the bill's page asks to be closed even though
  // it is not on top.
  expect(page.dispatch.mock.calls).toEqual([[{ type: 'POP', payload: { count: 1 }, target: 'stack' }]]);
});

// A 404 shows the message from the server's answer, while 403, 500 and a dropped connection have
// texts of their own. The row with null sets no fault on the server and changes the offline state
// in storage instead.
it.each<[name: string, fault: object | null, text: string]>([
  ['the user may not see it', { status: 403 }, '您没有浏览权限，请联系管理员进行授权'],
  ['it is gone', { status: 404, body: { message: '单据已被删除' } }, '单据已被删除'],
  ['the server fails', { status: 500 }, '数据获取失败'],
  ['there is no network', { drop: true }, '网络不畅，请稍后重试'],
  ['it is not on this device', null, '单据未缓存'],
])('says why there is no bill when %s', async (_name, fault, text) => {
  if (fault) await server.control('faults', { path: '/quality/1001/qualityInventory/9001', ...fault });
  else storage.setOfflineState(false);
  render(show(openPage(9001)));
  await waitFor(() => expect(screen.getByText(text)).toBeTruthy());
});

// Rights and persons are the same in each row, so the state alone decides: a delayed bill leads to
// rectification like an unrectified one, and staged or reviewed bills have no next step.
it.each([
  ['unrectified', CREATE_TYPE_RECTIFY],
  ['unreviewed', CREATE_TYPE_REVIEW],
  ['delayed', CREATE_TYPE_RECTIFY],
  ['staged', undefined],
  ['reviewed', undefined],
])('leads who may do everything from a bill in state %s to %s', (qcState, step) => {
  storage.setActionRights('Domvale_Integration_Quality_Rectification', ['ModifyGrant']);
  storage.setActionRights('Domvale_Integration_Quality_Risk', ['ModifySelf']);
  const own = { id: 1, creatorId: 501, responsibleUserId: 501 };
  expect(findNextStep(qualityList, { ...own, qcState })).toBe(step);
});

/**
 * The second assigned user has an empty name and must be skipped without leaving a double comma:
 * '施工乙,施工丙'.
 */
const bill: InspectionInfo = {
  inspectionType: 'inspection',
  segmentName: '一标段',
  qualityCheckpointId: 0,
  qualityCheckpointName: '裂缝',
  inspectionCompanyName: '监理公司甲',
  constructionCompanyName: '施工公司甲',
  responsibleUserName: '施工甲',
  assignmentUsers: [
    { userIdTo: 503, userNameTo: '施工乙' },
    { userIdTo: 505, userNameTo: '' },
    { userIdTo: 506, userNameTo: '施工丙' },
  ],
  notificationUsers: [{ userName: '业主甲' }],
};

const PEOPLE = /单位|人：|抄送/;

// Without assigned users their row disappears, while the row 抄送 stays even when its list is null.
// A practice drops the responsible and assigned persons that the bill still carries, and labels
// the company 表彰单位.
it.each<[changes: Partial<InspectionInfo>, people: string[]]>([
  [
    {},
    [
      '检查单位：监理公司甲',
      '责任单位：施工公司甲',
      '责任人：施工甲',
      '被分派人：施工乙,施工丙',
      '抄送：业主甲',
    ],
  ],
  [
    { assignmentUsers: [], notificationUsers: null },
    ['检查单位：监理公司甲', '责任单位：施工公司甲', '责任人：施工甲', '抄送：'],
  ],
  [
    { inspectionType: 'practice', notifyAllConstructionDept: true },
    ['检查单位：监理公司甲', '表彰单位：施工公司甲', '抄送：全部施工单位'],
  ],
])('names the people of a bill with %j', (changes, people) => {
  const rows = qualityDetail.rows({ ...bill, ...changes }).filter(({ label }) => PEOPLE.test(label));
  // A row without a value would print the word undefined here, so the empty 抄送 row has to carry a
  // text.
  expect(rows.map(({ label, value }) => `${label}${value?.trim()}`)).toEqual(people);
});

it('offers the standards only of a check point that was chosen', () => {
  const hasStandards = (qualityCheckpointId?: number) =>
    qualityDetail.rows({ ...bill, qualityCheckpointId }).some(({ onInfo }) => onInfo);
  // The id 0 stands for a check point written by hand, and undefined for a bill without an id;
  // neither gives a row with onInfo.
  expect([hasStandards(2), hasStandards(0), hasStandards(undefined)]).toEqual([true, false, false]);
});
