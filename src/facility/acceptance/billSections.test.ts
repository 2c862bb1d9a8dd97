/*
 * Checks that a bill whose fields are all null or undefined still gives its rows, with blank
 * values.
 */
import type { FacilityAcceptanceInfo } from '@/api/facility';
import { listSections } from './billSections';

it.each([null, undefined])('shows empty rows where a server has only %s', nothing => {
  const names = 'quantity unit approachDate files notificationUsers specification sendDate sendUserId';
  const part = Object.fromEntries(names.split(' ').map(name => [name, nothing]));
  const info = { acceptanceInfo: part, supervisorConfirmInfo: part, testInfo: part };
  const rows = listSections(info as unknown as FacilityAcceptanceInfo).flatMap(section => section.rows);
  // Photo rows have no value and drop out here. One row stays filled, because a missing sendUserId
  // reads as 否.
  const filled = rows.flatMap(row => ('value' in row && row.value ? [row.label, row.value] : []));
  expect(filled).toEqual(['是否送检：', '否']);
});
