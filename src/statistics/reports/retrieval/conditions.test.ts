/*
 * Pins down how the form becomes the conditions that are sent, one table row for each case.
 */
import { emptyForm, type RetrievalForm, toConditions } from './conditions';

/**
 * A time without a zone is read as local time, and midday keeps it well away from a change of day.
 */
const noon = (day: string) => new Date(`${day}T12:00:00`).getTime();
/**
 * Id and code differ on purpose, so a result reveals which of them was used.
 */
const pile = { id: 7, code: 'Pile', newTitle: '桩基础' };

it.each<[string, Partial<RetrievalForm>, object]>([
  ['nothing', {}, {}],
  ['a list that was emptied again', { chosen: { buildingIds: [] } }, {}],
  [
    'chosen things, by id or by code',
    { chosen: { buildingIds: [pile], buildingBasicTypes: [pile] } },
    { buildingIds: [7], buildingBasicTypes: ['Pile'] },
  ],
  ['an open range', { ranges: { overgroundRange: { minimum: '3' } } }, { overgroundRange: { minimum: 3 } }],
  [
    'no half floors',
    { ranges: { overgroundRange: { minimum: '2.7' } } },
    { overgroundRange: { minimum: 2 } },
  ],
  ['a zero', { ranges: { undergroundRange: { maximum: '0' } } }, { undergroundRange: { maximum: 0 } }],
  ['letters', { ranges: { overgroundRange: { minimum: 'abc', maximum: '' } } }, {}],
  [
    'an area, from large to small',
    { ranges: { area: { minimum: '120.5', maximum: '80' } } },
    { area: { minimum: 120.5, maximum: 80 } },
  ],
  ['an end only', { completion: { end: noon('2024-05-16') } }, { completionDate: { maximum: '2024-05-16' } }],
])('asks for %s', (_name, form, conditions) => {
  // Each case is laid over the empty form. The strict comparison also rejects keys that are
  // present but undefined, so an unused condition has to be absent.
  expect(toConditions({ ...emptyForm, ...form })).toStrictEqual(conditions);
});
