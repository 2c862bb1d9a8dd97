/*
 * Joins the record list and the model tabs for equipment in one page, with a button for a new
 * record between them if the user may create one. Each tab brings its own header. The model tabs
 * set theirs through the navigation they are given, so they get an altered copy that adds a search
 * button to whatever they set.
 */
import { Component, type ReactNode } from 'react';
import { Pressable } from 'react-native';
import { modelTab } from '@/bills/list/fileTabs';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { isEquipmentCreate } from '@/services/rights';
import { BarItems } from '@/ui/bars/BarItems';
import { type ModuleTab, ModuleTabs } from '@/ui/bars/ModuleTabs';
import { TabCreateButton } from '@/ui/bars/TabCreateButton';
import { EquipmentListView } from './EquipmentListView';
import { openNewRecord, SearchButton } from './listButtons';

const ModelSearchButton = ({ navigation }: { navigation: Navigation }) => {
  // Built on each render, so the search gets the version id that storage had when the header was
  // last drawn.
  const params = {
    dataType: '模型文件',
    pageType: 'PAGE_TYPE_EQUIPMENT_MODEL',
    modelVersionId: storage.getModelLatestVersionId(),
  };
  return (
    <BarItems.RightBarItem
      imageSource="icon_main_search"
      label="搜索模型"
      onPress={() => storage.pushNext(navigation, 'BimSearchPage', params)}
    />
  );
};

interface HeaderOptions {
  headerRight?(): ReactNode;
}

/** Puts the search of models beside the chooser's own buttons. */
const withSearch = (tab: ModuleTab): ModuleTab => ({
  ...tab,
  // The tab gets a copy of navigation in which only setOptions differs; the real object stays
  // untouched.
  render: navigation =>
    tab.render({
      ...navigation,
      // Takes headerRight out and passes the other options on unchanged. A call without
      // headerRight still sets the header, with the search button alone.
      setOptions: ({ headerRight, ...options }: HeaderOptions) =>
        navigation.setOptions({
          ...options,
          // The tab's own part is called at drawing time, and the search button works with the
          // real navigation.
          headerRight: () => (
            <BarItems>
              {headerRight?.()}
              <ModelSearchButton navigation={navigation} />
            </BarItems>
          ),
        }),
    }),
});

/** The arrivals of materials and equipment: as a list, and where they lie on the models. */
export class EquipmentModulePage extends Component<{ navigation: Navigation }> {
  static navigationOptions = { title: '材设清单' };

  private list: ModuleTab = {
    key: 'list',
    title: '材设清单',
    icon: 'icon_tab_quality_list',
    // An arrow function, so the navigation prop is read when the header is drawn.
    headerRight: () => (
      <BarItems>
        <SearchButton navigation={this.props.navigation} />
      </BarItems>
    ),
    render: () => <EquipmentListView />,
  };

  render() {
    const { navigation } = this.props;
    return (
      <ModuleTabs
        navigation={navigation}
        tabs={[this.list, ...modelTab('EQUIPMENT').map(withSearch)]}
        buttonPlace={1}
        button={
          isEquipmentCreate() && (
            <Pressable role="button" accessibilityLabel="新建" onPress={() => openNewRecord(navigation)}>
              <TabCreateButton />
            </Pressable>
          )
        }
      />
    );
  }
}
