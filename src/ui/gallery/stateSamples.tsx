/*
 * Stacks the views for unsent work, missing data, a network error and loading, with two variants
 * each of NoDataView and LoadingView.
 */
import { View } from 'react-native';
import { LoadingView } from '../states/LoadingView';
import { NetWorkErrorPage } from '../states/NetWorkErrorPage';
import { NoDataView } from '../states/NoDataView';
import { UnsentNumbers } from '../states/UnsentWorkView';

export const stateSamples = () => (
  <View>
    <UnsentNumbers work={[{ waiting: 3, refused: 2 }]} />
    <NoDataView type="TYPE_NO_DATA_TASK" />
    <NetWorkErrorPage />
    <NoDataView text="很抱歉，没有找到相关的内容" />
    <LoadingView />
    <LoadingView type="simple" />
  </View>
);
