/*
 * Drives the tree panels through the rendered overlay against a test server. It checks both what
 * the screen shows and which scripts the builder sends to the viewer page, which a recording page
 * collects.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { OverlayHost } from '@/framework/overlay';
import { freshServer } from '../../../server/testServer';
import { ModelPannel } from '../preview/ModelPannel';
import { IntegrateTreeBuilder } from './IntegrateTreeBuilder';
import { ModelTreeBuilder } from './ModelTreeBuilder';
import type { TreeBuilder } from './TreeBuilder';

const server = freshServer('supervisor');

/**
 * A page has to be set even though nothing is drawn in it: without one `select` returns before it
 * changes the map.
 */
const watch = (builder: TreeBuilder): string[] => {
  const sent: string[] = [];
  builder.setRefWebView({ inject: script => sent.push(script) });
  return sent;
};

afterEach(() => ModelPannel.hideModelPannel());

it('shows the systems of a joined model while their specialty shows, and keeps the panel as it was', async () => {
  const builder = new IntegrateTreeBuilder(3102, '3102-5', '1#楼');
  const sent = watch(builder);
  const { unmount } = render(<OverlayHost />);
  act(() => builder.showTree());
  fireEvent.press(await screen.findByText('专业'));
  fireEvent.press(screen.getByLabelText('显示机电'));
  expect(screen.queryByText('系统')).toBeNull();
  // The hidden specialty is told by its two categories and not by its own name.
  expect(sent.at(-1)).toContain('[{"categoryId":"风管"},{"categoryId":"管道"}]');

  fireEvent.press(screen.getByText('文件'));
  fireEvent.press(screen.getByLabelText('显示结构'));
  // For files the command lists those that stay shown, while for parts it lists the hidden ones.
  expect(sent.at(-1)).toContain('[{"sceneId":"3102.bim4102"},{"sceneId":"3102.bim4104"}]');

  // Only the view goes away here; the same builder then opens a new panel, which must still know
  // the tab and the hidden file.
  unmount();
  ModelPannel.hideModelPannel();
  render(<OverlayHost />);
  act(() => builder.showTree());
  expect(screen.getByLabelText('显示结构').props.accessibilityState).toMatchObject({
    checked: false,
  });
  fireEvent.press(screen.getByText('构件'));
  fireEvent.press(screen.getByLabelText('显示机电'));
  expect(screen.getByText('系统')).toBeTruthy();
});

it.each([
  ['the floor of a record', '102', ['HIDE_ALL', '1层 3层 4层 5层 6层']],
  ['nothing of a model without that floor', '999', ['HIDE_ALL']],
])('opens a model with %s', async (_case, modelFloorId, expected) => {
  const model = { containerId: 3102, fileId: 4101, selectedFloor: { id: 1, modelFloorId } };
  const builder = new ModelTreeBuilder(model);
  const sent = watch(builder);
  await builder.loaded;
  await Promise.resolve();
  // Cuts each script down to its floor names. With floor 102, everything is hidden first and then
  // all floors but 2层 are listed, so that one alone shows.
  const summaries = sent.map(script =>
    script.includes('HIDE_ALL')
      ? 'HIDE_ALL'
      : [...script.matchAll(/"levelName":"(.*?)"/g)].map(([, name]) => name).join(' '),
  );
  expect(summaries).toEqual(expected);
});

it('tells a list that could not be loaded from an empty one', async () => {
  // The fault is set before the builder is made, so that its request for the floors meets it.
  await server.control('faults', {
    path: '/tolvex/doc/model/containers/3102/files/4101/floors',
    status: 500,
  });
  const builder = new ModelTreeBuilder({ containerId: 3102, fileId: 4101, versionIndex: 2 });
  render(<OverlayHost />);
  act(() => builder.showTree());
  fireEvent.press(await screen.findByText('房间'));
  expect(screen.getByText('加载失败')).toBeTruthy();
  fireEvent.press(screen.getByText('图纸'));
  expect(screen.queryByText('加载失败')).toBeNull();
});
