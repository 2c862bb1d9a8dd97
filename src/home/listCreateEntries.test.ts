/*
 * Checks which kinds of bill are offered for given rights and kind of unit. The texts are compared
 * in order, so moving an entry in the list breaks these tests too.
 */
import { storage } from '@/core/storage';
import { listCreateEntries } from './listCreateEntries';

// Rights and the unit flag live in the shared storage and would otherwise leak into the next case.
beforeEach(() => storage.resetData());

const mayCreate = (...targets: string[]) => {
  for (const target of targets) storage.setActionRights(`Domvale_Integration_${target}`, ['ModifySelf']);
};

/**
 * Enough for all four entries; outside a construction unit 材设单 still drops out.
 */
const ALL = ['Quality_Check', 'Safety_Check', 'Quality_Facility', 'Measurement_Check'];

it.each<[string, string[], boolean, string[]]>([
  ['nobody', [], true, []],
  ['who may do anything in a construction unit', ALL, true, ['质检单', '安全隐患单', '材设单', '实测实量单']],
  ['who may do anything elsewhere', ALL, false, ['质检单', '安全隐患单', '实测实量单']],
  ['who records good practice', ['Quality_Practice'], false, ['质检单']],
  ['who only repairs', ['Quality_Rectification', 'Safety_Rectification'], true, []],
])('offers %s the kinds of bill he may create', (_, targets, isConstruction, texts) => {
  storage.setIsSGDW(isConstruction);
  mayCreate(...targets);
  expect(listCreateEntries().map(({ text }) => text)).toEqual(texts);
});
