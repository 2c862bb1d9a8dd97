import { Dimensions } from 'react-native';
import { BASE_URL, VIZMORA_URL } from '@/core/config';
import { features } from '@/core/features';
import { platform } from '@/platform/platform';
import { openViewerPage } from '@/platform/viewerPage';
import { makeSender, toJSON } from '@/ui/webPage/pageBridge';

interface PageSettings {
  viewToken?: string;
  /** Offline the page shows the package that it lies in. */
  env?: 'online' | 'offline';
  processTouch?: boolean;
  rewriteTouch?: boolean;
}

/** What the page calls to report, with the data that it has. */
const EVENTS = [
  'invalidateToken',
  'loadDotsData',
  'cancelPosition',
  'loadMarkup',
  'cancelClickRoom',
  'getPosition',
  'getPositionInfo',
  'getMoreMenuConfig',
  'onMenuClick',
  'onSceneChange',
  'onComponentsSelectionChanged',
  'showModelDrawing',
  'showMeasureGuideView',
];

const NOTCHED = [812, 896];

const hasNotch = () => {
  const { width, height } = Dimensions.get('window');
  return platform.os === 'ios' && (NOTCHED.includes(width) || NOTCHED.includes(height));
};

const REPORTS = `window.modelEvent = { defaultReturn: function (data) { console.log('执行命令成功:' + data); } };
${toJSON(EVENTS)}.forEach(function (name) {
  modelEvent[name] = function (data) { callMessage(name, data); };
});`;

/** Opens the viewer page and makes it talk to the app. */
export const viewerPageLoader = {
  getPreviewSource: async (): Promise<{ uri: string }> => ({
    uri: features.useRemoteHtml() ? `${BASE_URL}/app/product/lib/bimlib/index.html` : await openViewerPage(),
  }),
  /** The script for a page that has loaded. */
  getLoaderInjectedJS({
    viewToken = '',
    env = 'online',
    processTouch = false,
    rewriteTouch = true,
  }: PageSettings): string {
    const needMake3DMarker = processTouch;
    const isIphoneX = hasNotch();
    const settings = { viewToken, env, processTouch, needMake3DMarker, rewriteTouch, isIphoneX };
    return [
      `Object.assign(window, ${toJSON(settings)});`,
      `if (typeof load === 'function') load(${toJSON(VIZMORA_URL)});`,
      makeSender(),
      REPORTS,
    ].join('\n');
  },
};
