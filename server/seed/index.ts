/*
 * Puts the first data into the store inside a single inTransaction call. The seeders run one by
 * one over the same records, and some read what earlier ones wrote: facility bills look up
 * dictionary entries, and messages go through the comments on markups.
 */
import type { Records } from '../records';
import { seedAntiEpidemic } from './antiepidemic';
import { seedBoards } from './boards';
import { seedDepartments } from './departments';
import { seedDictionaries } from './dictionaries';
import { seedDocuments } from './documents';
import { seedFacility } from './facility';
import { seedInspectionForms } from './inspectionForms';
import { seedMarkups } from './markups';
import { seedMeasurement } from './measurement';
import { seedMenus } from './menus';
import { seedMessages } from './messages';
import { seedOrganisation } from './organisation';
import { seedPeople } from './people';
import { seedPlan } from './plan';
import { seedQuality } from './quality';
import { replaceSets } from './replaceSets';
import { seedSafety } from './safety';

/** The first data of each part of the app, in the order in which they need one another. */
const seeds: ((records: Records) => void)[] = [
  seedPeople,
  seedMenus,
  seedDepartments,
  seedOrganisation,
  seedDocuments,
  seedMarkups,
  seedDictionaries,
  seedQuality,
  seedSafety,
  seedMeasurement,
  seedInspectionForms,
  seedMessages,
  seedFacility,
  seedBoards,
  seedPlan,
  seedAntiEpidemic,
];

export const seed = (records: Records, sets: Record<string, object[]> = {}): void =>
  records.inTransaction(() => {
    for (const addRecords of seeds) addRecords(records);
    // Comes after the seeders, so that the given sets meet records that are already there. Without
    // an argument it gets an empty object.
    replaceSets(records, sets);
  });
