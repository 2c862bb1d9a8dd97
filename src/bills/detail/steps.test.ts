/*
 * Checks how the steps of a bill decide what a form does next: what it restores, which step its
 * body refers to, which repeat key it sends and whether it was already answered.
 */
import type { InspectionDetail, ProgressInfo } from '@/core/billTypes';
import { isAnswered, type KeptStep, lastStepId, readUnsent, toReviewBody, toRoundKey } from './steps';

/**
 * The step with id 0 is the one this device could not send; 9001001 is the last that counts as
 * part of the bill.
 */
const detail: InspectionDetail = {
  inspectionInfo: { id: 9001 },
  progressInfos: [
    { id: 9001001, billType: '整改', description: '已整改' },
    {
      id: 0,
      billType: '复查',
      description: '仍有渗水',
      status: 'notAccepted',
      lastRectificationDate: 1_700_000_000_000,
      files: [{ name: 'a.jpg', path: '/bills/a.jpg' }],
    },
  ],
};

it('goes on with a review that could not be sent, about the same rectification', () => {
  const draft = readUnsent(detail);
  expect(draft).toEqual({
    description: '仍有渗水',
    needRectification: true,
    date: 1_700_000_000_000,
    files: [{ name: 'a.jpg', path: '/bills/a.jpg' }],
  });
  // Only the fields that `toReviewBody` reads are given, hence the cast.
  const step = { ...draft, billId: 9001 } as Parameters<typeof toReviewBody>[1];
  expect(toReviewBody({ noDeadline: null }, step, [], detail)).toMatchObject({
    rectificationId: 9001001,
    status: 'notAccepted',
  });
});

it.each([undefined, null])('begins with a bill that has no steps yet: %s', nothing => {
  const fresh = { inspectionInfo: { id: 9001 }, progressInfos: nothing } as InspectionDetail;
  const step = { repeatKey: 'key' } as Parameters<typeof toRoundKey>[0];
  expect([lastStepId(fresh), toRoundKey(step, fresh)]).toEqual([undefined, 'key']);
});

const step = (id: number, description?: string | null) => ({ id, description }) as ProgressInfo;
const kept = (description: string, answers?: number | null) =>
  ({ step: { description }, answers }) as KeptStep;

// In the third row `answers` is null, so the search starts at the first step and leaves out the
// last: 1 matches. In the fourth it starts after step 1, and the null words of step 2 equal ''.
it.each([
  ['has not arrived', [step(1, '已加密')], kept('已补筋', 1), false],
  ['waits for its answer', [step(1, '已加密')], kept('已加密', null), false],
  ['was answered', [step(1, '已加密'), step(2, '不牢')], kept('已加密', null), true],
  ['was answered, and had no words', [step(1, '不牢'), step(2, null), step(3, '仍不牢')], kept('', 1), true],
  ['answers what is not known', [step(1, '已加密'), step(2)], kept('已加密'), false],
])('tells whether a step that came back %s', (_, steps, input, expected) => {
  expect(isAnswered(steps, input)).toBe(expected);
});
