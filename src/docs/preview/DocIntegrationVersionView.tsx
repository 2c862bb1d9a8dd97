/*
 * Fills a list of versions with expandable rows, in which the joined models of a version are
 * loaded and shown as buttons. VersionList supplies each version, fetchIntegrations turns its id
 * into a status and a list of buildings, and IntegratedBuildings draws them and opens the chosen
 * one.
 */
import { StyleSheet } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { ExpandableItemView } from '@/ui/rows/ExpandableItemView';
import { Loaded } from '@/ui/states/Loaded';
import { DocVersionItemView } from '../pages/DocVersionItemView';
import { findDocModule } from '../pages/findDocModule';
import { VersionList } from '../pages/VersionList';
import { IntegratedBuildings } from './IntegratedBuildings';
import { fetchIntegrations } from './integrations';

interface Props {
  menuId: Id;
  navigation: Navigation;
}

/** The versions of a project's models, and in each the buildings whose models were joined into one. */
export const DocIntegrationVersionView = ({ menuId, navigation }: Props) => {
  // The base address serves both the request and the file handed on, so a model opened from a row
  // goes by the same address as the list. The version's id takes the place of containerId there.
  const { moduleCode, baseUrl } = findDocModule(menuId);
  return (
    <VersionList
      menuId={menuId}
      renderVersion={version => (
        <ExpandableItemView style={styles.version} title={<DocVersionItemView item={version} />}>
          <Loaded
            isPart
            followsWrites={false}
            fetchData={() => fetchIntegrations(version.versionId, baseUrl)}
            render={integrations => (
              <IntegratedBuildings
                navigation={navigation}
                integrations={integrations}
                file={{ containerId: version.versionId, moduleCode, baseUrl }}
              />
            )}
          />
        </ExpandableItemView>
      )}
    />
  );
};

const styles = StyleSheet.create({
  version: {
    marginTop: 10,
    marginHorizontal: AppTheme.pageMargin,
    paddingLeft: 16,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
});
