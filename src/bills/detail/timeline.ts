import type { InspectionDetail, InspectionInfo } from '@/core/billTypes';
import {
  type InspectionType,
  STATUS_CLOSED,
  STATUS_NOT_ACCEPTED,
  TYPE_CODE_QUALITY_PRACTICE,
  TYPE_INSPECTION,
} from '@/framework/constants';
import type { DetailKind, InfoRow, TimelineEntry } from './DetailKind';

export const toTypeName = ({ typeNames }: Pick<DetailKind, 'typeNames'>, type?: string): string =>
  typeNames[TYPE_INSPECTION.indexOf(type as InspectionType)] ?? '';

/** Who has been given the rectification beside the responsible person. */
export const assigneesOf = ({ assignmentUsers }: InspectionInfo): string =>
  (assignmentUsers ?? [])
    .map(({ userNameTo }) => userNameTo)
    .filter(name => !!name)
    .join(',');

const text = (value: unknown) => (value as string | null | undefined) ?? '';

const copiedUsersOf = ({ notificationUsers }: InspectionInfo) =>
  ((notificationUsers as { userName: string }[] | null | undefined) ?? [])
    .map(({ userName }) => `${userName}  `)
    .join('');

/** The units and people of a bill. */
export const partyRows = (info: InspectionInfo, inspectorLabel: string): InfoRow[] => {
  const inspector = text(info.inspectionCompanyName);
  const contractor = text(info.constructionCompanyName);
  if (info.inspectionType === TYPE_CODE_QUALITY_PRACTICE) {
    return [
      { label: '检查单位：', value: inspector },
      { label: '表彰单位：', value: contractor },
      { label: '抄送：', value: info.notifyAllConstructionDept ? '全部施工单位' : '' },
    ];
  }
  const assignees = assigneesOf(info);
  return [
    { label: inspectorLabel, value: inspector },
    { label: '责任单位：', value: contractor },
    { label: '责任人：', value: text(info.responsibleUserName) },
    ...(assignees ? [{ label: '被分派人：', value: assignees }] : []),
    { label: '抄送：', value: copiedUsersOf(info) },
  ];
};

/** The newest step first, the inspection last. */
export const toTimeline = (
  kind: Pick<DetailKind, 'firstEntry'>,
  info: InspectionInfo,
  progressInfos: InspectionDetail['progressInfos'],
): TimelineEntry[] => {
  const steps = (progressInfos ?? []).map((step, index) => ({
    ...step,
    id: `${index}`,
    // The form also sends a day that was chosen before 需要整改 was switched off.
    ...(step.status === STATUS_CLOSED && { lastRectificationDate: null }),
  }));
  // The bill has the deadline of its last return, and no longer the first one.
  const wasReturned = steps.some(({ status }) => status === STATUS_NOT_ACCEPTED);
  return [
    ...steps.reverse(),
    {
      id: 'inspection',
      handlerName: info.creatorName,
      handlerTitle: info.inspectionUserTitle,
      commitTime: info.commitTime,
      files: info.files,
      lastRectificationDate: wasReturned ? null : info.lastRectificationDate,
      ...kind.firstEntry(info),
    },
  ];
};
