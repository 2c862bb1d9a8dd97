/*
 * Connects the app around the page with the viewer in it. The app calls `load` or `reload`, which
 * fetch a scene and replace the current view with a plan or a model; other commands are handed to
 * that view. Loads may overlap, so a counter decides whose result counts, and an expired code is
 * reported to the app.
 */
import type { Scene } from '../../server/models/scene';
import { Notice } from '../shared/Notice';
import { globals, tellApp } from './appBridge';
import { LoadFailure, loadScene } from './loadScene';
import { ModelView } from './ModelView';
import { PlanView } from './PlanView';
import { passMovesOn } from './passMovesOn';
import type { SceneView } from './SceneView';
import { tapNearest } from './tapNearest';

const root = document.getElementById('view') as HTMLElement;
const notice = new Notice(document.body);
let platformAddress = '';
let view: SceneView | undefined;
let lastLoad = 0;
/** Whoever has no right to a model would get new codes for ever. */
let hasAskedForCode = false;

/** A downloaded package has its scene beside the page. */
const sceneAddress = () =>
  globals.env === 'offline'
    ? 'scene.json'
    : `${platformAddress}/viewing/scenes/${encodeURIComponent(globals.viewToken ?? '')}`;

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
    const scene = await loadScene(sceneAddress(), bytes => load === lastLoad && notice.showProgress(bytes));
    // If `reload` comes while load 1 is still fetching, `lastLoad` is 2 and load 1 ends here
    // without touching the view.
    if (load !== lastLoad) return;
    // Both views get the same root element, so the old one goes first.
    view?.dispose();
    view = makeView(scene);
    document.title = scene.name;
    notice.hide();
    hasAskedForCode = false;
    tellApp('getMoreMenuConfig');
    tellApp('loadMarkup');
    tellApp('loadDotsData');
  } catch (error) {
    if (load !== lastLoad) return;
    console.error(error);
    notice.showFailure(error instanceof LoadFailure ? error.message : '此设备无法显示模型', retry);
    // An expired code is reported once; a load that succeeds or a tap on retry allows it again.
    if (!(error instanceof LoadFailure && error.isExpired) || hasAskedForCode) return;
    // The app answers with `reload`.
    hasAskedForCode = true;
    tellApp('invalidateToken');
  }
};

const retry = () => {
  hasAskedForCode = false;
  open();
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
    // `view` is read at the call, not at the lookup, so a function that the app has kept still
    // reaches a later view. Before the first view the call does nothing.
    get: (own, name: string) =>
      own[name] ?? ((...args: unknown[]) => (view as unknown as Record<string, Command>)?.[name]?.(...args)),
  },
);
passMovesOn(root);
tapNearest(root);
notice.showLoading();
