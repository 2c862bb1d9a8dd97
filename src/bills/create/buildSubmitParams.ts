/*
 * Turns the choices of the second step into fields of a bill. toChosen yields just those fields,
 * and buildSubmitParams lays them over the loaded bill and the body that the kind makes from the
 * draft. Later spreads win, so a choice beats the draft, and the stored project beats both.
 */
import { storage } from '@/core/storage';
import { TYPE_CODE_QUALITY_PRACTICE } from '@/framework/constants';
import { writtenFieldsOf } from '@/offline/bills/billChanges';
import type { CreateKind } from './CreateKind';
import type { SubmitChoices } from './checks';
import type { CopiedUser, Draft } from './Draft';

export interface SubmitData extends SubmitChoices {
  /**
   * Written for the practice type alone; the notification users below go into the other types.
   */
  notifyAllConstructionDept?: boolean;
  notificationUsers: CopiedUser[];
}

/**
 * Without rectification the deadline and the level are null, not left out, so a bill loaded with a
 * deadline loses it when the spread overwrites the old field.
 */
const rectificationOf = (data: SubmitData): Draft => {
  const { selectedUser, notificationUsers, rectificationData } = data;
  const { needRectification, date, flawLevel } = rectificationData;
  return {
    responsibleUserId: selectedUser.userId,
    responsibleUserName: selectedUser.name,
    responsibleUserTitle: selectedUser.title,
    notificationUsers,
    needRectification,
    lastRectificationDate: needRectification ? Number(date) : null,
    flawLevel: needRectification ? flawLevel : null,
  };
};

/** What the second step has put into the bill. */
export const toChosen = ({ inspectionType }: Draft, data: SubmitData): Draft => ({
  inspectionCompanyId: data.selectedCompany.id,
  inspectionCompanyName: data.selectedCompany.name,
  constructionCompanyId: data.selectedConstructionCompany.id,
  constructionCompanyName: data.selectedConstructionCompany.name,
  ...(inspectionType === TYPE_CODE_QUALITY_PRACTICE
    ? { notifyAllConstructionDept: data.notifyAllConstructionDept }
    : rectificationOf(data)),
});

/** The bill as the server takes it, to be saved or submitted. */
export const buildSubmitParams = (kind: CreateKind, draft: Draft, data: SubmitData): Draft => ({
  ...writtenFieldsOf(draft.inspectionDetail ?? {}),
  ...kind.toBody(draft),
  ...toChosen(draft, data),
  projectId: storage.loadProject(),
  projectName: storage.loadCurrentProjectName(),
});
