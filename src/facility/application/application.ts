import type { PickedFile } from '@/api/attachment';
import { commitFacilityAcceptance, getFacilityDetail } from '@/api/facility';
import { OLD_CONTENT } from '@/bills/create/writes';
import type { Id } from '@/core/billTypes';
import { storage } from '@/core/storage';
import type { Segment } from '@/core/types';
import { isRefused } from '@/forms/describeFailure';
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
  approachDate: number;
  files: PickedFile[];
  /** Who receives the delivery for the construction unit. */
  receiver?: Person;
  supervisor?: Person;
  owner?: Pick<Person, 'userId' | 'name'>;
  notificationUsers: Partial<PickedUser>[];
  relevantModel: RelevantModel;
}

export const emptyApplication = (): Application => ({
  approachDate: Date.now(),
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
  const { facility, owner, supervisor, relevantModel, notificationUsers, files, ...texts } = application;
  const { quantity, description, position, brand, manufacturer, supplier } = texts;
  return (
    [quantity, description, position, brand, manufacturer, supplier].some(Boolean) ||
    !!(facility || owner || supervisor || relevantModel.elementId) ||
    notificationUsers.length + files.length > 0
  );
};

export const findFault = ({ segment, facility, quantity, receiver, supervisor }: Application) => {
  if (!segment) return '请选择标段';
  if (!facility) return '请选择材设名称';
  if (!quantity) return '请填写进场数量';
  if (!receiver) return '请选择接收人';
  return supervisor ? undefined : '请选择监理';
};

const toBody = ({
  segment,
  facility,
  approachDate,
  receiver,
  supervisor,
  owner,
  relevantModel: { elementId, elementName, strovaFileId },
  ...fields
}: Application) => ({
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

/** A create that may have reached the server although no answer came. */
export interface OpenApplication {
  repeatKey: string;
  content?: string;
}

type Body = Awaited<ReturnType<typeof buildBody>>;

const buildBody = async (application: Application) => ({
  ...toBody(application),
  files: await uploadPhotos(application.files),
});

/** Whether the server has what was sent last, and not what an earlier try carried. */
const isStored = async (id: Id, body: Body): Promise<boolean> => {
  const answer = await getFacilityDetail(storage.loadProject(), id);
  const stored: Record<string, unknown> = { ...answer.data?.acceptanceInfo };
  const sent: Record<string, unknown> = { ...body, approachDate: Date.parse(body.approachDate) };
  return Object.keys(sent).every(name => JSON.stringify(stored[name]) === JSON.stringify(sent[name]));
};

/**
 * Applies for the acceptance of a delivery; one bill, however often its answer gets lost. Answers what the user
 * has to know, if there is anything.
 */
export const sendApplication = async (
  application: Application,
  open: OpenApplication,
): Promise<string | undefined> => {
  await requireNetwork();
  const body = await buildBody(application);
  const content = JSON.stringify(body);
  const earlier = open.content;
  open.content = content;
  try {
    const { data } = await commitFacilityAcceptance(storage.loadProject(), body, open.repeatKey);
    if (!data?.id) throw new Error('新建材设,返回值为空');
    if (!earlier || earlier === content) return undefined;
    return (await isStored(data.id, body)) ? undefined : OLD_CONTENT;
  } catch (error) {
    if (isRefused(error)) open.content = undefined;
    throw error;
  }
};
