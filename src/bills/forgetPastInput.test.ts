/*
 * Plays an app that ends with a repair form open and starts again, then checks whether
 * `forgetPastInput` keeps the input. Each row sets whether sending had begun, the state of the
 * bill, its steps and the connection.
 */
import type { ProgressInfo } from '@/core/billTypes';
import { keepOnDisk, keptInputs, loadKeptInputs, nameForm, whileSending } from '@/core/keptInputs';
import { type Form, openInput } from '@/core/openInput';
import { storage } from '@/core/storage';
import { CREATE_TYPE_RECTIFY } from '@/framework/constants';
import { forgetPastInput } from './forgetPastInput';

/**
 * `answers` is null because this repair would be the first step of its bill.
 */
const REPAIR = { step: { description: '已修补' }, repeatKey: 'key', answers: null };
/**
 * The first step has the words of the repair and a second one follows, so the repair counts as
 * answered even though the bill is `unrectified` again.
 */
const ARRIVED = [{ id: 1, description: '已修补' }, { id: 2 }] as ProgressInfo[];

it.each<[string, boolean, string, ProgressInfo[], boolean, boolean?]>([
  ['never sent, its bill waits for it', false, 'unrectified', [], true],
  ['never sent, a colleague was quicker', false, 'unreviewed', [], true],
  ['never sent, the bill is closed', false, 'reviewed', [], false],
  ['on its way, its bill waits for it', true, 'unrectified', [], true],
  ['on its way, its bill has gone on', true, 'unreviewed', [], false],
  ['on its way, only this device speaks of the bill', true, 'unreviewed', [], true, false],
  ['on its way, it came back to the contractor', true, 'unrectified', ARRIVED, false],
])('a repair that was %s when the app ended', (_, wasBeingSent, qcState, steps, isKept, isOnline = true) => {
  storage.resetData();
  keptInputs.clear();
  storage.setOfflineState(isOnline);
  storage.saveLoginToken('T', '7');
  loadKeptInputs();
  const name = nameForm('quality', 9001, CREATE_TYPE_RECTIFY);
  const form: Form = { readInput: () => [name, REPAIR], isInFront: () => true };
  const close = openInput.open(form);
  openInput.add(form);
  // The promise never settles, so the input is still marked as being sent when it is loaded again.
  if (wasBeingSent) whileSending(() => new Promise(() => undefined));
  else keepOnDisk();
  openInput.delete(form);
  close();
  // The second load stands for the next start of the app.
  loadKeptInputs();
  forgetPastInput({ name: 'quality' }, { id: 9001, qcState }, steps);
  expect(keptInputs.has(name)).toBe(isKept);
});
