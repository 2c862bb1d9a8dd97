import { TYPE_CODE_QUALITY_INSPECTION } from '@/framework/constants';
import type { SubmitChoices } from './checks';
import type { Draft } from './Draft';
import { findById } from './places';

export interface StartChoices extends SubmitChoices {
  notifyAllConstructionDept?: boolean;
}

const DEFAULT_LEVEL = 'GENERAL';
const LEVELS = [DEFAULT_LEVEL, 'LARGER', 'MAJOR'];

/** What the rows show at first is also what is sent. A new bill begins with the first units, mostly the only ones. */
export const startChoices = (draft: Draft): StartChoices => {
  const { inspectionCompanies = [], constructionCompanies = [], flawLevel } = draft;
  const known = findById(constructionCompanies, draft.constructionCompanyId);
  return {
    selectedCompany: findById(inspectionCompanies, draft.inspectionCompanyId) ?? inspectionCompanies[0] ?? {},
    selectedConstructionCompany: known ?? constructionCompanies[0] ?? {},
    selectedUser: known
      ? {
          userId: draft.responsibleUserId,
          name: draft.responsibleUserName,
          title: draft.responsibleUserTitle,
        }
      : {},
    rectificationData: {
      needRectification: draft.inspectionType === TYPE_CODE_QUALITY_INSPECTION || !!draft.needRectification,
      date: draft.lastRectificationDate,
      flawLevel: LEVELS.includes(flawLevel ?? '') ? flawLevel : DEFAULT_LEVEL,
    },
    notifyAllConstructionDept: draft.notifyAllConstructionDept ?? !draft.inspectionDetail,
  };
};
