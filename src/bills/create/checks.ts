/*
 * Decides whether each of the two steps is complete, and gives the message and the stars that the
 * form shows if it is not. The first step is checked by the kind's own list of required fields,
 * the second by rules written here that depend on the inspection type. Nothing is stored or
 * dispatched; every check works from its arguments, apart from the server's time.
 */
import { DateUtil } from '@/core/DateUtil';
import { serverNow } from '@/core/serverFacts';
import { TYPE_CODE_QUALITY_PRACTICE } from '@/framework/constants';
import type { CreateKind, Stars } from './CreateKind';
import type { Choice, Draft } from './Draft';

interface CheckResult {
  completed: boolean;
  /** What is missing or wrong, for the user. */
  msg: string | null;
  showStar: Stars;
}

export interface ResponsiblePerson {
  userId?: string | number;
  name?: string;
  title?: string;
}

export interface RectificationData {
  needRectification?: boolean;
  /** In milliseconds; empty while none is picked. */
  date?: number | '' | null;
  flawLevel?: string | null;
}

/** What the second step adds to the bill. */
export interface SubmitChoices {
  selectedCompany: Choice;
  selectedConstructionCompany: Choice;
  selectedUser: ResponsiblePerson;
  rectificationData: RectificationData;
}

const DESCRIPTION = '现场描述';
const PAST_DEADLINE = '整改期限不能早于当前日期！';

/** A description is written, everything else is chosen. */
const describeMissing = ([first, ...others]: string[]): string => {
  // The description is recognised in first place only. With 现场描述 and 检查单位 missing, the text is
  // 您还未填写现场描述和选择检查单位!
  const isWritten = first === DESCRIPTION;
  const joint = isWritten ? '和选择' : '、';
  const start = `您还未${isWritten ? '填写' : '选择'}${first}`;
  return `${start}${others.length > 0 ? joint : ''}${others.join('、')}!`;
};

/**
 * The stars cover every required field, with false for those that are filled in.
 */
export const checkNextMustInfo = (kind: CreateKind, fields: Draft): CheckResult => {
  const missing = kind.requiredFields.filter(({ isMissing }) => isMissing(fields));
  return {
    completed: missing.length === 0,
    msg: missing.length > 0 ? describeMissing(missing.map(({ name }) => name)) : null,
    showStar: Object.fromEntries(kind.requiredFields.map(field => [field.star, missing.includes(field)])),
  };
};

/** A deadline of today can still be kept, and the server says which day that is. */
export const checkDeadline = (time: unknown): string | null =>
  time && DateUtil.toTime(time) < DateUtil.toMidnight(serverNow()) ? PAST_DEADLINE : null;

export const checkSubmitMustInfo = (
  { inspectionType }: Draft,
  { selectedCompany, selectedConstructionCompany, selectedUser, rectificationData }: SubmitChoices,
): CheckResult => {
  const isPractice = inspectionType === TYPE_CODE_QUALITY_PRACTICE;
  const { needRectification, date } = rectificationData;
  const hasDeadline = !isPractice && needRectification;
  // An empty date is no fault here, since checkDeadline returns null for it; it counts as missing
  // below.
  const deadlineFault = hasDeadline ? checkDeadline(date) : null;
  // Each value is the name for the message or something falsy, and the order of the keys is the
  // order in the message.
  const missing = {
    showInspectCompanyStar: !selectedCompany.id && '检查单位',
    showCompanyStar: !selectedConstructionCompany.id && (isPractice ? '表彰单位' : '施工单位'),
    showPersonStar: !isPractice && !selectedUser.userId && '责任人',
    showRectificationStar: hasDeadline && !date && '整改期限',
  };
  const names = Object.values(missing).filter(name => !!name);
  const stars = Object.fromEntries(Object.entries(missing).map(([star, name]) => [star, !!name]));
  // Missing names come before a deadline that has passed. Without an inspection company and with
  // yesterday as deadline, the message names the company alone, yet both stars show.
  return {
    completed: names.length === 0 && !deadlineFault,
    msg: names.length > 0 ? `您还未选择${names.join('、')}!` : deadlineFault,
    showStar: deadlineFault ? { ...stars, showRectificationStar: true } : stars,
  };
};
