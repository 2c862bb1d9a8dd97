/*
 * Checks the safety package against a test server: the list query for one hazard, the rows of a
 * bill's detail, the hazard search and the page with the bills of a model element. The first and
 * the last run through real requests, the others call plain functions. The element tests build a
 * fresh store from the package's own reducers, so they also cover its registration.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { applyMiddleware, combineReducers, createStore } from 'redux';
import { thunk } from 'redux-thunk';
import { loadBills } from '@/bills/list/loadBills';
import type { InspectionInfo } from '@/core/billTypes';
import { updateDataReducer } from '@/core/updateData';
import { deviceEvents } from '@/platform/deviceEvents';
import { freshServer } from '../../server/testServer';
import { searchHazards } from './hazards/searchHazards';
import { safetyPackage } from './index';
import { safetyDetail } from './safetyDetail';
import { safetyList } from './safetyList';

const server = freshServer('supervisor');
const RETRY = '加载失败，点击重试';
/**
 * Page entries are functions, so the component comes from a call; it is made once and shared by
 * the element tests.
 */
const ElementPage = safetyPackage.pages.SafetyModelElementHistoryList();

it('lists the bills of one hazard item, which is asked for by id and name', async () => {
  // The second argument asks for the first page, counted from 0.
  const { content } = await loadBills({ kind: safetyList, checkpoint: { id: 2, name: '洞口未覆盖' } }, 0);
  expect(content.map(({ value }) => value.description)).toEqual(['电梯井口盖板松动。']);
  // The server's log holds encoded paths; decoding them lets the expectation spell the Chinese
  // name plainly.
  const paths = (await server.control('log')).map(({ path }: { path: string }) => decodeURIComponent(path));
  expect(paths.at(-1)).toContain('&safetyCheckpointId=2&safetyCheckpointName=洞口未覆盖');
});

/**
 * The base for the rows below; cases override single fields. Two hazards are needed to show that
 * the label stands before the first alone.
 */
const bill: InspectionInfo = {
  inspectionType: 'inspection',
  segmentName: '一标段',
  addressName: '作业区',
  lurkingPerilTypeName: '现场防护',
  lurkingPerilItems: [
    { id: 1, name: '临边' },
    { id: 2, name: '洞口' },
  ],
  inspectionCompanyName: '监理公司甲',
};

// The two spaces after 隐患项目 in the first case are the empty label of the second hazard. The others
// cover null and an empty list, which both give no hazard row, the building row that appears with
// a building name, and the party labels that change with the type.
it.each<[changes: Partial<InspectionInfo>, labels: string]>([
  [
    {},
    '标段 单据类型 地点 隐患类型 隐患项目  巡检单位 责任单位 责任人 抄送 现场描述 提交时间 关联图纸 关联模型',
  ],
  [
    { inspectionType: 'acceptance', buildingName: '1#楼', lurkingPerilItems: null },
    '标段 单据类型 地点 单体 隐患类型 验收单位 责任单位 责任人 抄送 现场描述 提交时间 关联图纸 关联模型',
  ],
  [
    { inspectionType: 'practice', lurkingPerilItems: [] },
    '标段 单据类型 地点 隐患类型 检查单位 表彰单位 抄送 现场描述 提交时间 关联图纸 关联模型',
  ],
])('shows of a bill with %j the rows %s', (changes, labels) => {
  const rows = safetyDetail.rows({ ...bill, ...changes });
  expect(rows.map(({ label }) => label.replace('：', '')).join(' ')).toBe(labels);
});

// The cases cover each searched field: name, code and type. Lower-case aq finds nothing because
// case counts, and the empty keyword finds everything, since any string includes it. Hazards 2 and
// 3 lack a code or a type, which must not break the search.
it.each([
  ['洞口', [2]],
  ['AQ-003', [3]],
  ['防护', [1, 2]],
  ['aq', []],
  ['', [1, 2, 3]],
])('finds by "%s" the hazard items %j', (keyword, ids) => {
  const catalogue = [
    { id: 1, name: '临边', code: 'AQ-001', type: '现场防护' },
    { id: 2, name: '洞口', type: '现场防护' },
    { id: 3, name: '安全带', code: 'AQ-003' },
  ];
  expect(searchHazards(catalogue, keyword).map(({ id }) => id)).toEqual(ids);
});

/**
 * Renders the element page with thunk and the updateData reducer beside the package's own. The
 * history carries bare ids, so the page has to read the bills from the server.
 */
const showElement = (ids: number[]) => {
  const store = createStore(
    combineReducers({ ...safetyPackage.reducers, updateData: updateDataReducer }),
    applyMiddleware(thunk),
  );
  const historyList = ids.map(inspectionId => ({ inspectionId }));
  render(
    <Provider store={store}>
      <ElementPage route={{ params: { historyList, elementId: '1004' } }} />
    </Provider>,
  );
};

it('shows the bills of a model element that are still there, and follows the model', async () => {
  // 4711 stands between two bills that exist, so its absence must neither hide the later one nor
  // bring up the retry bar.
  showElement([9001, 4711, 9002]);
  await screen.findByText('四层楼板东侧临边没有防护栏杆。');
  screen.getByText('外架作业人员未系安全带。');
  expect(screen.queryByText(RETRY)).toBeNull();
  // An empty history map stands for a model without bills for this element; the page has to swap
  // its rows for the message.
  act(() => deviceEvents.emit('model_checklist_change', { historyMap: new Map() }));
  await waitFor(() => screen.getByText('单据未缓存'));
});

it('tells of a bill of a model element that could not be read', async () => {
  const path = '/safety/1001/safetyInventory/9001/detail';
  // The fault is limited to two uses, so that the server answers properly again after the retry is
  // pressed.
  await server.control('faults', { path, status: 500, times: 2 });
  showElement([9001, 9002]);
  fireEvent.press(await screen.findByText(RETRY));
  await screen.findByText('四层楼板东侧临边没有防护栏杆。');
  screen.getByText('外架作业人员未系安全带。');
  // The bar must vanish after a successful retry, with both bills shown.
  expect(screen.queryByText(RETRY)).toBeNull();
});
