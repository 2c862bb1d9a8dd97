/*
 * Renders the preview with a mock web view and checks which scripts reach the page, in what order,
 * and which model their codes open. The mock records every injected script in `injected` and
 * reports its load by itself; `post` lets a test speak as the page. Codes are traded in at the
 * test server for a scene, whose name proves the right model. The last tests make the server fail
 * once and press the refresh button.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { Component, createRef } from 'react';
import { freshServer } from '../../../server/testServer';
import { PreviewComponent } from './PreviewComponent';

const injected: string[] = [];

let post: (action: string) => void;

/** A page that has loaded at once; tests see what runs in it. */
class MockWebView extends Component<{ onLoad(): void; onMessage(text: string): void }> {
  /**
   * `injected` stays one array for the whole run: the mock pushes into it, and `beforeEach`
   * empties it in place.
   */
  inject = (script: string) => injected.push(script);
  componentDidMount = () => {
    post = action => this.props.onMessage(JSON.stringify({ action }));
    // The timer lets mounting finish before the load is reported, as with a real page.
    setTimeout(this.props.onLoad);
  };
  render = () => null;
}

jest.mock('@/platform/WebView', () => ({
  // `jest.mock` is hoisted above the class, so a getter puts off reading `MockWebView` until
  // something renders it.
  get WebView() {
    return MockWebView;
  },
}));

const server = freshServer('supervisor');
beforeEach(() => injected.splice(0));

it('brings another building into the page that stands', async () => {
  const preview = createRef<PreviewComponent>();
  render(<PreviewComponent ref={preview} type="integration" containerId={3102} integrateId="3102-5" />);
  // No page has reported itself yet, so this script is dropped and isn't among those counted
  // below.
  preview.current?.injectScript('too early');
  await waitFor(() => expect(injected).toHaveLength(1));
  const other = { containerId: 3102, integrateId: '3102-6', buildingName: '2#楼' };
  act(() => preview.current?.reload(other));
  await waitFor(() => expect(injected).toHaveLength(2));
  const token = /reload\('(\w+)'\)/.exec(injected[1])?.[1];
  const scene = await (await fetch(`${server.address}/viewing/scenes/${token}`)).json();
  expect(scene.name).toBe('2#楼');
});

it('gives a page another code when the old one has lived too long', async () => {
  const model = { containerId: 3102, fileId: 4101 };
  const drawing = { viewToken: 'old', viewId: 701, fileId: '', model };
  render(<PreviewComponent type="model_drawing" {...drawing} />);
  await waitFor(() => expect(injected).toHaveLength(1));
  // The view's own `fileId` is empty, so the new code has to come from `model`, which is file
  // 4101.
  post('invalidateToken');
  await waitFor(() => expect(injected).toHaveLength(2));
  const token = /reload\('(\w+)'\)/.exec(injected[1])?.[1];
  const scene = await (await fetch(`${server.address}/viewing/scenes/${token}`)).json();
  expect(scene.name).toBe('1#楼-结构.rvt');
});

it('asks again for a model after an error of the server', async () => {
  await server.control('faults', { path: '/tolvex/doc/viewing', status: 500, times: 1 });
  render(<PreviewComponent type="model" containerId={3102} fileId={4101} />);
  fireEvent.press(await screen.findByText('刷新'));
  await waitFor(() => expect(injected).toHaveLength(1));
});

it('asks again for a model after the network was lost, and tells of one that is gone', async () => {
  const loadError = jest.fn();
  await server.control('faults', { path: '/tolvex/doc/viewing', drop: true, times: 1 });
  // The key makes another file a new instance; without it the mounted preview would only get new
  // props and not load again.
  const open = (fileId: number) => (
    <PreviewComponent key={fileId} type="model" containerId={3102} fileId={fileId} loadError={loadError} />
  );
  const { rerender } = render(open(4101));
  fireEvent.press(await screen.findByText('刷新'));
  await waitFor(() => expect(injected).toHaveLength(1));
  // A lost network offers another try without calling `loadError`; only the missing file 99 does
  // that.
  expect(loadError).not.toHaveBeenCalled();
  rerender(open(99));
  await waitFor(() => expect(loadError).toHaveBeenCalledTimes(1));
});
