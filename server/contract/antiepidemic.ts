/*
 * Gives the shapes for the health records of a project: disinfection, supplies, staff,
 * temperatures, visitors and vehicles. Disinfections and supplies come in full pages, while
 * temperatures, visitors and vehicles pass through pageOf, which cuts the page down. Writing
 * answers nothing, except for a disinfection, which returns its id and the time of its update.
 */
import { type Contract, NOTHING, page, record, type Shape } from './shapes';

const RECORDS = '/health/:project/antiepidemic';

/** People and vehicles have no id, and their pages say only how many there are. */
const pageOf = (item: Shape): Shape => {
  // Shapes the page as usual first and picks from the result, so the rows are already cut to their
  // fields, and a page without rows has null as its content.
  const whole = page(item);
  return answer => {
    const { content, totalPages } = whole(answer) as { content: unknown[]; totalPages: number };
    return { totalPages, content };
  };
};

/**
 * The list and the detail share this, so a field added here appears in both.
 */
const DISINFECTION = record(
  'id areaCode areaName location disinfectTime disinfectType description files operatorId operatorName updateTime',
);

export const antiepidemic: Contract = {
  [`GET ${RECORDS}/disinfection`]: page(DISINFECTION),
  [`GET ${RECORDS}/disinfection/:record/detail`]: DISINFECTION,
  [`POST ${RECORDS}/disinfection`]: record('id updateTime'),
  [`GET ${RECORDS}/supply`]: page(record('id name unit operateCount operateTime operateDeptName updateTime')),
  [`GET ${RECORDS}/supply/statistics`]: record('name unit inventory consume'),
  [`POST ${RECORDS}/supply/operations`]: NOTHING,
  [`GET ${RECORDS}/laborSystem/company`]: record('companyId companyName'),
  [`GET ${RECORDS}/laborSystem/staff`]: record('userId userName idCardNum sex biProjectId'),
  [`GET ${RECORDS}/body/temperature`]: pageOf(
    record(
      'userId userName idCardNum sex placeCode placeName temperature symptom symptomDescription segmentId ' +
        'projectName biProjectId recordTime alert',
    ),
  ),
  [`POST ${RECORDS}/body/temperature`]: NOTHING,
  [`GET ${RECORDS}/visitor/registration`]: pageOf(
    record('contactHubei departurePlace idCardNum phone temperature visitorName visitDate alert'),
  ),
  [`POST ${RECORDS}/visitor/registration`]: NOTHING,
  [`GET ${RECORDS}/vehicle/registration`]: pageOf(record('driverName phone plateNumber visitDate')),
  [`POST ${RECORDS}/vehicle/registration`]: NOTHING,
};
