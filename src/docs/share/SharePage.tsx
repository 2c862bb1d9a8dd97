import { BASE_CONFIG } from '@/core/config';
import { WebView } from '@/platform/WebView';
import { NoDataView } from '@/ui/states/NoDataView';
import { widgetPage } from './widgetPage';

/** As an address of its own the page stays apart from the app: the script in it is somebody else's. */
const toAddress = (page: string) => `data:text/html;charset=utf-8,${encodeURIComponent(page)}`;

/** The buttons of the share service that the build names. */
export const SharePage = Object.assign(
  () =>
    BASE_CONFIG.SHARE_WIDGET_URL ? (
      <WebView title="分享" source={{ uri: toAddress(widgetPage()) }} />
    ) : (
      <NoDataView text="未设置分享服务" />
    ),
  { navigationOptions: { title: '分享' } },
);
