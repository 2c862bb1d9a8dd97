/*
 * Holds the name lists in `laterNames` against the page tables of the packages themselves, and
 * checks that the pages to which bill kinds lead are among them. A page added to a later package
 * fails here until its name is listed too.
 */
import { billKinds } from '@/bills/kinds';
import { storage } from '@/core/storage';
import { CREATE_TYPE_RECTIFY, CREATE_TYPE_REVIEW } from '@/framework/constants';
import { collectPages } from './FeaturePackage';
import { laterNames } from './laterNames';
import { laterPackages } from './laterPackages';

// The comparison minds the order, so the names must be listed as a plain `sort()` puts them, with
// capitals before small letters.
it.each(['pages', 'views'] as const)('lists all %s that come after the first screens', kind => {
  expect(laterNames[kind]).toEqual(Object.keys(collectPages(laterPackages, kind)).sort());
});

it.each(Object.values(billKinds))('has the pages to which $name bills lead', kind => {
  const { createPage, placedPage, editPage, detailPage, elementPage = detailPage } = kind;
  const opened: string[] = [];
  jest.spyOn(storage, 'pushNext').mockImplementation((_navigation, page) => void opened.push(String(page)));
  for (const createType of [CREATE_TYPE_RECTIFY, CREATE_TYPE_REVIEW]) {
    kind.openStep(null, 1, createType, 'inspection');
    kind.openUnsentStep(null, 1, createType, 'inspection');
  }
  // Two create types times two openers make four, so a step that opens nothing fails too.
  expect(opened).toHaveLength(4);
  expect(laterNames.pages).toEqual(
    expect.arrayContaining([...opened, createPage, placedPage, editPage, detailPage, elementPage]),
  );
});
