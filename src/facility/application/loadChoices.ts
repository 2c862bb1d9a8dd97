/*
 * Loads what the project offers for an application and fits a form's values to it. loadChoices
 * fetches the segments, the owners and the user's own entry as receiver; applyChoices then works
 * on that result without any further request.
 */
import { getCoperationCorpsList, getMaximumSegments } from '@/api/projectBasics';
import { isMe } from '@/core/isMe';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { CoperationRole, Segment } from '@/core/types';
import type { Application, Person } from './application';

export interface Choices {
  segments: Segment[];
  /** The members of the tenant's own unit. */
  owners: CoperationRole[];
  /** The user himself, where he belongs to a construction unit. */
  receiver?: Person;
}

const loadUnits = async (type: string) => {
  const answer = await getCoperationCorpsList(storage.loadProject(), [type], true);
  // Keeps only units of the wanted kind, whatever else the answer holds.
  return (answer?.data ?? []).filter(({ coperationAuthEnum }) => coperationAuthEnum === type);
};

const findReceiver = async (): Promise<Person | undefined> => {
  // The first unit that lists the user wins. Its deptId and name are added to his entry, because
  // the application sends the receiver's company too.
  for (const { deptId, coperationName, coperationRoles } of await loadUnits('SGDW')) {
    const self = coperationRoles?.find(({ userId }) => isMe(userId));
    if (self) return { ...self, deptId, coperationName };
  }
  return undefined;
};

export const loadChoices = async (): Promise<Choices> => {
  // The three requests run side by side, and if one fails the whole load fails.
  const [segments, owners, receiver] = await Promise.all([
    getMaximumSegments(storage.loadProject()),
    loadUnits('NBDW'),
    findReceiver(),
  ]);
  return { segments: segments?.data ?? [], owners: owners[0]?.coperationRoles ?? [], receiver };
};

type Chosen = Pick<Application, 'segment' | 'receiver' | 'owner'>;

/** Fills in what there is no choice about, and drops what the project no longer has. */
export const applyChoices = ({ segment, receiver, owner }: Chosen, choices: Choices): Chosen => {
  const { segments, owners } = choices;
  // A sole segment is filled in only when none was remembered. A remembered one that is gone
  // leaves the field empty, so the user has to choose again.
  const onlyOne = segments.length === 1 ? segments[0] : undefined;
  return {
    segment: segment ? segments.find(({ id }) => isSameId(id, segment.id)) : onlyOne,
    receiver: receiver ?? choices.receiver,
    owner: owners.some(({ userId }) => userId === owner?.userId) ? owner : undefined,
  };
};
