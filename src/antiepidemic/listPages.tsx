/*
 * Builds the list pages of the feature, most of them a RecordList given one kind of records. What
 * differs from page to page is the header: a title, an add button that may depend on the user's
 * rights, or tabs in place of a title. Header options are attached to the component with
 * Object.assign, so that component and options travel as one value. Buttons lead on to other pages
 * by name through storage.pushNext.
 */
import { StyleSheet, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { FormFooter } from '@/forms/FormFooter';
import { platform } from '@/platform/platform';
import {
  isDisinfectionSterilizationCreate,
  isSuppliesInStockBrowser,
  isSuppliesInStockCreate,
  isSuppliesOutStockBrowser,
  isSuppliesOutStockCreate,
} from '@/services/rights';
import { BarItems } from '@/ui/bars/BarItems';
import { type HeaderTab, HeaderTabs } from '@/ui/bars/HeaderTabs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { disinfections } from './lists/disinfections';
import { temperatureCards, temperatureLedger, vehicles, visitors } from './lists/peopleKinds';
import { RecordList } from './lists/RecordList';
import { allStock, inStock, outStock, stocktaking } from './lists/suppliesKinds';

interface PageProps {
  navigation: Navigation;
}

/**
 * Spreading the params gives the next page an object even when none were passed, and a copy when
 * some were.
 */
export const AddButton = ({ navigation, page, params }: PageProps & { page: RouteName; params?: object }) => (
  <BarItems.RightBarItem text="添加" onPress={() => storage.pushNext(navigation, page, { ...params })} />
);

export const DisinfectionListPage = Object.assign(() => <RecordList kind={disinfections} />, {
  navigationOptions: ({ navigation }: PageProps) => ({
    title: '公共区域消杀',
    // The right is asked when this function runs, not when the module loads. Without it the result
    // is false, which React draws as nothing.
    headerRight: () =>
      isDisinfectionSterilizationCreate() && (
        <AddButton navigation={navigation} page="DisinfectionSterilizationNewPage" />
      ),
  }),
});

export const SuppliesDetailPage = Object.assign(() => <RecordList kind={allStock} />, {
  navigationOptions: { title: '全部防护用品' },
});

/**
 * Returns a function that draws the button, not the button itself, since headerRight and
 * renderRight both take a function.
 */
const addTo = (navigation: Navigation, page: RouteName, params?: object) => () => (
  <AddButton navigation={navigation} page={page} params={params} />
);

/**
 * Viewing and adding are separate rights: a user may see the stock-ins without getting a button to
 * add one. Stocktaking asks for no right, so at least one tab is left for everybody.
 */
const listSuppliesTabs = (navigation: Navigation): HeaderTab[] => {
  // The type tells the shared form which of the two movements it is to record.
  const add = (type: string) => addTo(navigation, 'SuppliesNewPage', { tab: { type } });
  const tabs = [
    isSuppliesInStockBrowser() && {
      title: '入库',
      renderRight: isSuppliesInStockCreate() ? add('inStock') : undefined,
      render: () => <RecordList kind={inStock} />,
    },
    isSuppliesOutStockBrowser() && {
      title: '领用',
      renderRight: isSuppliesOutStockCreate() ? add('outStock') : undefined,
      render: () => <RecordList kind={outStock} />,
    },
    { title: '盘点', render: () => <RecordList kind={stocktaking} /> },
  ];
  // A tab whose right is missing stands in the array as false and has to go before HeaderTabs gets
  // the list. With the right to see issues only, 领用 and 盘点 remain.
  return tabs.filter(tab => !!tab);
};

const listGateTabs = (navigation: Navigation): HeaderTab[] => [
  {
    title: '人员',
    renderRight: addTo(navigation, 'VisitorAddPage'),
    render: () => <RecordList kind={visitors} />,
  },
  {
    title: '车辆',
    renderRight: addTo(navigation, 'VehicleAddPage'),
    render: () => <RecordList kind={vehicles} />,
  },
];

/**
 * The tabs are listed anew at each render, so rights are read again then. The title is blank
 * because the tabs take its place, and the back gesture is turned off.
 */
const tabsPage = (listTabs: (navigation: Navigation) => HeaderTab[]) =>
  Object.assign(
    ({ navigation }: PageProps) => <HeaderTabs navigation={navigation} tabs={listTabs(navigation)} />,
    { navigationOptions: { title: '', gestureEnabled: false } },
  );

export const SuppliesListPage = tabsPage(listSuppliesTabs);
export const VisitorMainPage = tabsPage(listGateTabs);

/** People's codes are scanned by phones only. */
const ScanButton = ({ navigation }: PageProps) =>
  platform.os !== 'web' && (
    <BarItems.LeftBarItem
      imageSource="icon_scan"
      label="扫一扫"
      onPress={() => storage.pushNext(navigation, 'ScanPage')}
    />
  );

/**
 * The list takes the height that the footer leaves; the footer leads to the same checks as a
 * table.
 */
export const TemperatureListPage = Object.assign(
  ({ navigation }: PageProps) => (
    <View style={styles.page}>
      <RecordList kind={temperatureCards} />
      <FormFooter>
        <ActionButton text="查看台账" onPress={() => storage.pushNext(navigation, 'TemperatureLedgerPage')} />
      </FormFooter>
    </View>
  ),
  {
    navigationOptions: ({ navigation }: PageProps) => ({
      title: '人员体温检测列表',
      // A headerLeft of one's own replaces the default one, so BarItems has to be drawn here again
      // beside the scan button.
      headerLeft: () => (
        <View style={styles.bar}>
          <BarItems navigation={navigation} />
          <ScanButton navigation={navigation} />
        </View>
      ),
      headerRight: addTo(navigation, 'TemperatureAddPage'),
    }),
  },
);

export const TemperatureLedgerPage = Object.assign(() => <RecordList kind={temperatureLedger} />, {
  navigationOptions: { title: '人员体温检测台账' },
});

const styles = StyleSheet.create({
  page: { flex: 1 },
  bar: { flexDirection: 'row', alignItems: 'center' },
});
