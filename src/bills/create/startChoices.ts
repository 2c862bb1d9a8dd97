import type { Id } from '@/core/billTypes';
import { DateUtil } from '@/core/DateUtil';
import { TYPE_CODE_QUALITY_INSPECTION } from '@/framework/constants';
import type { SubmitChoices } from './checks';
import type { Choice, Draft } from './Draft';
import { findById } from './places';

export interface StartChoices extends SubmitChoices {
  notifyAllConstructionDept?: boolean;
}

const DEFAULT_LEVEL = 'GENERAL';
const LEVELS = [DEFAULT_LEVEL, 'LARGER', 'MAJOR'];

/** The unit that a bill names, or else the first one. */
const findUnit = <Unit extends Choice & { id: Id }>(units: Unit[] = [], id?: Id | null) =>
  findById(units, id) ?? units[0] ?? {};

/** What the rows show at first is also what is sent. A new bill begins with the first units, mostly the only ones. */
export const startChoices = (draft: Draft): StartChoices => {
  const { inspectionCompanies, constructionCompanies, flawLevel } = draft;
  return {
    selectedCompany: findUnit(inspectionCompanies, draft.inspectionCompanyId),
    selectedConstructionCompany: findUnit(constructionCompanies, draft.constructionCompanyId),
    selectedUser: {
      userId: draft.responsibleUserId,
      name: draft.responsibleUserName,
      title: draft.responsibleUserTitle,
    },
    rectificationData: {
      needRectification: draft.inspectionType === TYPE_CODE_QUALITY_INSPECTION || !!draft.needRectification,
      date: DateUtil.toTime(draft.lastRectificationDate) || null,
      flawLevel: LEVELS.includes(flawLevel ?? '') ? flawLevel : DEFAULT_LEVEL,
    },
    notifyAllConstructionDept: draft.notifyAllConstructionDept ?? !draft.inspectionDetail,
  };
};
