import { useRoute } from '@react-navigation/native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { BarItems } from './BarItems';

interface Props {
  navigation: Navigation;
  /** In which the models or drawings are looked for. */
  versionId?: Id;
  isDwonloadModel?: boolean;
}

/** Opens the search from the header of a page that shows models or drawings. */
export const BimSearchBar = ({ navigation, versionId: modelVersionId = '', isDwonloadModel }: Props) => {
  const { dataType, pageType } = (useRoute().params ?? {}) as { dataType?: string; pageType?: string };
  const params = { dataType, pageType, modelVersionId, isDwonloadModel };
  return (
    <BarItems>
      <BarItems.RightBarItem
        imageSource="icon_main_search"
        label="搜索"
        onPress={() => storage.pushNext(navigation, 'BimSearchPage', params)}
      />
    </BarItems>
  );
};
