/*
 * Shows nothing but the empty state for tasks.
 */
import { NoDataView } from '@/ui/states/NoDataView';

export const TaskPage = () => <NoDataView type={NoDataView.TYPE_NO_DATA_TASK} />;
