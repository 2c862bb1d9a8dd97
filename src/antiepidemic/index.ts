/*
 * Ties the page names of this feature to their components. Each entry is a function that hands
 * over the component itself, not a drawn element, so whoever reads the table has to call the entry
 * first. Components with navigationOptions bring their header along.
 */
import { DisinfectionDetailPage } from './DisinfectionDetailPage';
import { DisinfectionNewPage } from './forms/DisinfectionNewPage';
import { VehicleAddPage, VisitorAddPage } from './forms/registrationPage';
import { SuppliesNewPage } from './forms/SuppliesNewPage';
import { TemperatureAddPage } from './forms/TemperatureAddPage';
import {
  DisinfectionListPage,
  SuppliesDetailPage,
  SuppliesListPage,
  TemperatureLedgerPage,
  TemperatureListPage,
  VisitorMainPage,
} from './listPages';
import { ScanPage } from './scan/ScanPage';

export const antiEpidemicFeature = {
  pages: {
    // The keys are the names given to storage.pushNext, as the disinfection list does with this
    // one; renaming a key means renaming it in those calls too.
    DisinfectionSterilizationDetailPage: () => DisinfectionDetailPage,
    DisinfectionSterilizationListPage: () => DisinfectionListPage,
    DisinfectionSterilizationNewPage: () => DisinfectionNewPage,
    ScanPage: () => ScanPage,
    SuppliesDetailPage: () => SuppliesDetailPage,
    SuppliesListPage: () => SuppliesListPage,
    SuppliesNewPage: () => SuppliesNewPage,
    TemperatureAddPage: () => TemperatureAddPage,
    TemperatureLedgerPage: () => TemperatureLedgerPage,
    TemperatureListPage: () => TemperatureListPage,
    VehicleAddPage: () => VehicleAddPage,
    VisitorAddPage: () => VisitorAddPage,
    VisitorMainPage: () => VisitorMainPage,
  },
};
