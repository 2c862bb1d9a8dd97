/*
 * Holds the data of an application for accepting a delivery, the rules for a complete or changed
 * form, and the sending. sendApplication uploads the photos, flattens the form into a request body
 * and leaves it to the Attempt to create the bill or to recognise one that an earlier try has
 * stored. For that it supplies a list of deliveries around the dates tried and the fields to
 * compare.
 */
import type { PickedFile } from '@/api/attachment';
import { commitFacilityAcceptance, getFacilityAcceptances } from '@/api/facility';
import type { Id } from '@/core/billTypes';
import { type OwnFields, PHOTO_FIELDS } from '@/core/ownFields';
import { storage } from '@/core/storage';
import type { Segment } from '@/core/types';
import { type Attempt, NEWEST, type Sent } from '@/forms/Attempt';
import { formatShortDay } from '@/framework/formatTime';
import type { RelevantModel } from '@/services/bimPages';
import { requireNetwork } from '@/services/requireNetwork';
import type { PickedUser } from '@/ui/userPicker/memberLists';
import { uploadPhotos } from '../uploadPhotos';
import type { FacilityNameEntry } from './FacilityNameEntry';

/** Somebody of a unit of the project. */
export type Person = Pick<PickedUser, 'userId' | 'name' | 'deptId' | 'coperationName'>;

type ApplicationTexts = Record<
  'quantity' | 'description' | 'position' | 'brand' | 'manufacturer' | 'supplier',
  string
>;

export interface Application extends ApplicationTexts {
  segment?: Segment;
  facility?: FacilityNameEntry;
  /** Today, unless another day is chosen. */
  approachDate?: number;
  files: PickedFile[];
  /** Who receives the delivery for the construction unit. */
  receiver?: Person;
  supervisor?: Person;
  owner?: Pick<Person, 'userId' | 'name'>;
  notificationUsers: Partial<PickedUser>[];
  relevantModel: RelevantModel;
}

/**
 * relevantModel starts as an empty object, since checkIsChange and toBody read its fields without
 * asking whether it is there.
 */
export const emptyApplication = (): Application => ({
  files: [],
  notificationUsers: [],
  relevantModel: {},
  quantity: '',
  description: '',
  position: '',
  brand: '',
  manufacturer: '',
  supplier: '',
});

/** What the form fills in by itself is no loss. */
export const checkIsChange = (application: Application): boolean => {
  // Segment, receiver and approachDate end up in texts and are not looked at below, so values the
  // form has filled in do not count as a change.
  const { facility, owner, supervisor, relevantModel, notificationUsers, files, ...texts } = application;
  const { quantity, description, position, brand, manufacturer, supplier } = texts;
  return (
    [quantity, description, position, brand, manufacturer, supplier].some(Boolean) ||
    !!(facility || owner || supervisor || relevantModel.elementId) ||
    notificationUsers.length + files.length > 0
  );
};

/**
 * Returns the message for the first missing field in this order, or undefined when the form is
 * complete. The owner is not asked for, as it is optional.
 */
export const findFault = ({ segment, facility, quantity, receiver, supervisor }: Application) => {
  if (!segment) return '请选择标段';
  if (!facility) return '请选择材设名称';
  if (!quantity) return '请填写进场数量';
  if (!receiver) return '请选择接收人';
  return supervisor ? undefined : '请选择监理';
};

/**
 * Sending needs a date, because toBody turns it into an ISO string. The type makes the caller
 * settle on one first.
 */
export type DatedApplication = Application & { approachDate: number };

/**
 * Takes the nested choices apart into flat ids and names; the texts, files and notified users pass
 * through in fields. A missing owner is sent as empty strings, while the element's fields are left
 * out altogether when no element is linked.
 */
const toBody = ({
  segment,
  facility,
  approachDate,
  receiver,
  supervisor,
  owner,
  relevantModel: { elementId, elementName, strovaFileId },
  ...fields
}: DatedApplication) => ({
  ...fields,
  segmentId: segment?.id,
  facilityId: facility?.id,
  facilityType: facility?.grandParent,
  unit: facility?.unit,
  approachDate: new Date(approachDate).toISOString(),
  acceptanceUserId: receiver?.userId,
  acceptanceUserName: receiver?.name,
  acceptanceCompanyId: receiver?.deptId,
  acceptanceCompanyName: receiver?.coperationName,
  supervisorUserId: supervisor?.userId,
  supervisorUserName: supervisor?.name,
  supervisorCompanyId: supervisor?.deptId,
  supervisorCompanyName: supervisor?.coperationName,
  ownerUserId: owner?.userId ?? '',
  ownerUserName: owner?.name ?? '',
  ...(elementId && { elementId, elementName, strovaFileId }),
});

/**
 * People, segment and facility are compared by id alone, so a name that is written differently
 * does not make another bill. A field added to the form belongs here too if a change to it should
 * be noticed.
 */
const OWN_FIELDS: OwnFields<ReturnType<typeof toBody>> = [
  'segmentId',
  'facilityId',
  'quantity',
  'approachDate',
  'description',
  'position',
  'elementId',
  'brand',
  'manufacturer',
  'supplier',
  'acceptanceUserId',
  'supervisorUserId',
  'ownerUserId',
  { files: PHOTO_FIELDS, notificationUsers: ['userId'] },
];

/**
 * The search range reaches one day beyond the earliest and the latest date: for a single delivery
 * on 10 May it runs from 9 to 11 May.
 */
const DAY_MS = 86_400_000;
const MOST_ON_A_PAGE = 50;

/** Lists begin with the latest delivery, and this one can have come weeks ago. */
const listAround = (times: number[]) =>
  getFacilityAcceptances(storage.loadProject(), NEWEST.page, MOST_ON_A_PAGE, {
    sources: ['MINE'],
    startDate: formatShortDay(Math.min(...times) - DAY_MS),
    endDate: formatShortDay(Math.max(...times) + DAY_MS),
  });

/** Applies for the acceptance of a delivery. */
export const sendApplication = async (
  application: DatedApplication,
  attempt: Attempt,
): Promise<Sent<{ id: Id }>> => {
  // Comes first, so that no photo is uploaded when the network check fails.
  await requireNetwork();
  const project = storage.loadProject();
  // The uploaded files have to follow the spread, as they replace the picked files that toBody
  // passes through.
  const body = { ...toBody(application), files: await uploadPhotos(application.files) };
  const sent = await attempt.send(body, {
    create: (content, key) => commitFacilityAcceptance(project, content, key),
    listNewest: () => {
      // The date may have been changed since the last try. If a try dated 1 March is open and the
      // form now says 10 March, the stored bill is found only around 1 March. Without an open try
      // the present body gives the date, so the list of times is never empty.
      const tried = attempt.openTry?.contents.length ? attempt.openTry.contents : [body];
      return listAround((tried as (typeof body)[]).map(one => Date.parse(one.approachDate)));
    },
    own: OWN_FIELDS,
    // They name no author, but all of these are the user's.
    isAnonymous: true,
    subject: ['facilityId'],
  });
  // An answer without an id counts as a failure, since callers rely on the id of the bill.
  if (!sent.record?.id) throw new Error('新建材设,返回值为空');
  return sent;
};
