/*
 * Holds what a party enters when it accepts a delivery, checks it and sends it as that party's
 * step. The acceptance type decides which step it is: JLDW is the supervisor, and any other value
 * is handled as the owner. Photos are uploaded first; then the caller's attempt gets the body, the
 * request to make and a way to look the step up on the bill. A retry has to come with the same
 * attempt.
 */
import type { PickedFile } from '@/api/attachment';
import { facilityOwnerConfirm, facilitySupervisorConfirm } from '@/api/facility';
import type { Id } from '@/core/billTypes';
import { PHOTO_FIELDS } from '@/core/ownFields';
import { storage } from '@/core/storage';
import type { Attempt, Sent } from '@/forms/Attempt';
import { uploadPhotos } from '../uploadPhotos';
import { lookForStep } from './lookForStep';
import { ACCEPTANCE_TYPES_JLDW } from './nextStep';
import type { Sender } from './SendForTestRows';

export interface AcceptanceDraft {
  description: string;
  /** Only the supervisor checks the papers, and decides on a test. */
  certificationFiles: PickedFile[];
  sceneFiles: PickedFile[];
  needTest: boolean;
  /**
   * Goes out only while needTest is set, so a choice may stay here after the user has switched the
   * test off.
   */
  sender?: Sender;
}

/**
 * A sender without needTest doesn't count as input, since it would not be sent either.
 */
export const hasInput = ({ description, certificationFiles, sceneFiles, needTest }: AcceptanceDraft) =>
  description !== '' || certificationFiles.length > 0 || sceneFiles.length > 0 || needTest;

/**
 * Returns the first fault in the order of the checks, or undefined if the draft can be sent. The
 * owner is asked for the scene photos alone; a supervisor without papers and without photos is
 * told of the papers first.
 */
export const findFault = (acceptanceType: string, draft: AcceptanceDraft): string | undefined => {
  const isSupervisor = acceptanceType === ACCEPTANCE_TYPES_JLDW;
  if (isSupervisor && draft.certificationFiles.length === 0) return '请上传材料出厂证明';
  if (draft.sceneFiles.length === 0) return '请上传现场验收情况照片';
  // Without a name the bill would pass as one that needs no test.
  return isSupervisor && draft.needTest && !draft.sender ? '请选择送检人' : undefined;
};

/** Uploads the photos and sends the result of one party. */
export const sendAcceptance = async (
  { id, acceptanceType }: { id: Id; acceptanceType: string },
  { description, certificationFiles, sceneFiles, needTest, sender }: AcceptanceDraft,
  qualified: boolean,
  attempt: Attempt,
): Promise<Sent<unknown>> => {
  // Read before the uploads, which take time, so the request goes to the project that was open
  // when the sending began.
  const project = storage.loadProject();
  const scene = await uploadPhotos(sceneFiles);
  if (acceptanceType !== ACCEPTANCE_TYPES_JLDW) {
    // The owner's body has the scene photos under the name files. Papers, needTest and sender of
    // the draft are dropped.
    const body = { acceptanceId: id, description, files: scene, qualified };
    return attempt.send(body, {
      create: (confirmation, key) => facilityOwnerConfirm(project, id, confirmation, key),
      ...lookForStep(id, 'ownerConfirmInfo'),
      own: ['description', 'qualified', { files: PHOTO_FIELDS }],
    });
  }
  // Drops a sender who was chosen before the test was switched off: with needTest false, both
  // sendUserId and sendUserName go out as empty strings.
  const chosen = needTest ? sender : undefined;
  const body = {
    acceptanceId: id,
    description,
    needTest,
    sendUserId: chosen?.userId ?? '',
    sendUserName: chosen?.name ?? '',
    qualified,
    certificationFiles: await uploadPhotos(certificationFiles),
    sceneFiles: scene,
  };
  return attempt.send(body, {
    create: (confirmation, key) => facilitySupervisorConfirm(project, id, confirmation, key),
    ...lookForStep(id, 'supervisorConfirmInfo'),
    own: [
      'description',
      'needTest',
      'sendUserId',
      'qualified',
      { certificationFiles: PHOTO_FIELDS, sceneFiles: PHOTO_FIELDS },
    ],
  });
};
