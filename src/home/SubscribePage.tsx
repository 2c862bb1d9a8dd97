/*
 * Shows only the empty state for subscriptions, under a fixed title.
 */
import { NoDataView } from '@/ui/states/NoDataView';

const Subscriptions = () => <NoDataView type={NoDataView.TYPE_NO_DATA_SUBSCRIBE} />;

export const SubscribePage = Object.assign(Subscriptions, { navigationOptions: { title: '订阅' } });
