/*
 * Loads the versions behind a menu and draws them in a list, leaving the look of a row to
 * renderVersion. Loaded calls getVersionList and gives the result to the FlatList, or an error to
 * describeDocFailure.
 */
import type { ReactElement } from 'react';
import { FlatList } from 'react-native';
import type { DocVersion } from '@/api/documents';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { DOCTYPE_MODEL } from '@/framework/constants';
import { getDocsVersions } from '@/services/documents/docsRootService';
import { getModuleAuthTargets } from '@/services/rights';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { describeDocFailure } from './DocErrorView';
import { findDocModule } from './findDocModule';

interface Props {
  menuId: Id;
  /**
   * The whole list comes along in the order shown, so that a row can pass it on.
   */
  renderVersion(version: DocVersion, versions: DocVersion[]): ReactElement;
  /** Another value draws the versions again. */
  extraData?: unknown;
}

const getVersionList = async (menuId: Id): Promise<DocVersion[]> => {
  const { moduleCode, baseUrl = storage.docBaseUrl(DOCTYPE_MODEL) } = findDocModule(menuId);
  const project = storage.loadProject();
  // The answer is not used here, but the versions wait for it, and if it fails they are not asked
  // for.
  await getModuleAuthTargets(project, moduleCode);
  // Copied first, because reverse would turn round the service's own array.
  return [...(await getDocsVersions(project, baseUrl))].reverse();
};

/** The versions of a module's models or drawings, the newest first. */
export const VersionList = ({ menuId, renderVersion, extraData }: Props) => (
  <Loaded
    fetchData={() => getVersionList(menuId)}
    describeFailure={describeDocFailure}
    followsWrites={false}
    render={versions => (
      <FlatList
        data={versions}
        extraData={extraData}
        keyExtractor={({ versionId }) => String(versionId)}
        renderItem={({ item }) => renderVersion(item, versions)}
        ListEmptyComponent={<NoDataView text="暂无数据" />}
      />
    )}
  />
);
