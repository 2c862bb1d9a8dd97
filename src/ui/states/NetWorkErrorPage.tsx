/*
 * Shows the empty view in its network error form.
 */
import { NoDataView } from './NoDataView';

export const NetWorkErrorPage = () => <NoDataView type={NoDataView.TYPE_NETWORK_ERROR} />;
