import type { Scene } from '../../server/models/scene';
import { Notice } from '../shared/Notice';
import { globals, tellApp } from './appBridge';
import { ModelView } from './ModelView';
import { PlanView } from './PlanView';
import type { SceneView } from './SceneView';

const root = document.getElementById('view') as HTMLElement;
const notice = new Notice(document.body);
let platformAddress = '';
let view: SceneView | undefined;
let lastLoad = 0;

/** A downloaded package has its scene beside the page. */
const sceneAddress = () =>
  globals.env === 'offline'
    ? 'scene.json'
    : `${platformAddress}/viewing/scenes/${encodeURIComponent(globals.viewToken ?? '')}`;

class LoadFailure extends Error {}

// Phones open a package as a file, where `fetch` is refused.
const fetchScene = (address: string): Promise<Scene> =>
  new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.open('GET', address);
    request.responseType = 'json';
    request.timeout = 30_000;
    request.onload = () => {
      if (request.response?.elements) resolve(request.response);
      else reject(new LoadFailure(request.response?.message ?? '加载模型失败'));
    };
    request.onerror = () => reject(new LoadFailure('网络不畅，请稍后重试'));
    request.ontimeout = request.onerror;
    request.send();
  });

const makeView = (scene: Scene): SceneView => {
  const drawing = scene.drawings.find(({ viewInfo }) => viewInfo.id === globals.viewId);
  const plan = drawing?.floorId ?? scene.plan;
  return plan ? new PlanView(root, scene, plan) : new ModelView(root, scene);
};

const open = async () => {
  lastLoad += 1;
  const load = lastLoad;
  notice.showLoading();
  try {
    const scene = await fetchScene(sceneAddress());
    if (load !== lastLoad) return;
    view?.dispose();
    view = makeView(scene);
    document.title = scene.name;
    notice.hide();
    tellApp('getMoreMenuConfig');
    tellApp('loadMarkup');
    tellApp('loadDotsData');
  } catch (error) {
    if (load !== lastLoad) return;
    console.error(error);
    notice.showFailure(error instanceof LoadFailure ? error.message : '此设备无法显示模型', open);
  }
};

globals.load = address => {
  platformAddress = address;
  open();
};

type Command = (...args: unknown[]) => void;

/** Every command goes to what is shown now. */
globals.AppJSBridge = new Proxy(
  {
    reload(viewToken: string) {
      globals.viewToken = viewToken;
      open();
    },
  } as Record<string, Command>,
  {
    get: (own, name: string) =>
      own[name] ?? ((...args: unknown[]) => (view as unknown as Record<string, Command>)?.[name]?.(...args)),
  },
);
notice.showLoading();
