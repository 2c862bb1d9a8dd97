/*
 * Shows the tabbed record list as a page of its own, with search and creation in its header. The
 * right to create is asked whenever the header part is drawn, and without it only the search
 * button is left.
 */
import type { Navigation } from '@/core/Navigation';
import { isEquipmentCreate } from '@/services/rights';
import { BarItems } from '@/ui/bars/BarItems';
import { EquipmentListView } from './EquipmentListView';
import { openNewRecord, SearchButton } from './listButtons';

/** The records alone, without the models on which they lie. */
export const EquipmentMainPage = () => <EquipmentListView />;

EquipmentMainPage.navigationOptions = ({ navigation }: { navigation: Navigation }) => ({
  title: '材设清单',
  headerRight: () => (
    <BarItems>
      <SearchButton navigation={navigation} />
      {isEquipmentCreate() && (
        <BarItems.RightBarItem
          imageSource="icon_module_create_white"
          label="新建"
          onPress={() => openNewRecord(navigation)}
        />
      )}
    </BarItems>
  ),
});
