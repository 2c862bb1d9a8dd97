import { DOCTYPE_DRAWING, type DocType } from '@/framework/constants';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { NoDataView } from './NoDataView';

/** There are no models or drawings. Offline that only means that none were taken along. */
export const NoFilesView = ({ docType }: { docType: DocType }) => {
  const [drawings, models] = OfflineStateUtil.isOnLine()
    ? [NoDataView.TYPE_NO_DATA_BLUEPRINT, NoDataView.TYPE_NO_DATA_MODEL]
    : [NoDataView.TYPE_NO_DATA_BLUEPRINT_UN_DOWNLOADED, NoDataView.TYPE_NO_DATA_MODEL_UN_DOWNLOADED];
  return <NoDataView type={docType === DOCTYPE_DRAWING ? drawings : models} />;
};
