/*
 * Builds the calls for bills, rectifications, reviews, lists and statistics that quality and
 * safety have in common. billCalls turns a kind's root into a place with billPlace, and the
 * smaller factories take their paths and request functions from that place, so the shared options
 * reach every request. What differs between the kinds enters through BillKindCalls. Some factories
 * are exported as well, so they can be used with a place made elsewhere.
 */
import type {
  AssignmentBody,
  BillListRow,
  BillName,
  BillWrites,
  Id,
  InspectionDetail,
  InspectionInfo,
  InventoryFilter,
  ProgressInfo,
  StateCount,
  WrittenBill,
} from '@/core/billTypes';
import { type RequestOptions, requestJSON } from '@/core/http';
import { toQuery } from '@/core/toQuery';
import { requestList, requestPage } from './requestList';
import { repeatable, sendJSON } from './sendJSON';

/** What differs between the bills of quality and those of safety on the server. */
export interface BillKindCalls {
  /** Begins every path, and in it every word for a kind of bill or step. */
  root: BillName;
  /**
   * Chooses the names of the checkpoint parameters and whether an id and a name may go together.
   * It gets undefined for whichever is not to be sent, and toQuery leaves undefined values out.
   */
  checkpointQuery(id: Id | undefined, name: string | undefined): Record<string, Id | undefined>;
  /** The filter field that lists the degrees or the kinds of the defects. */
  defects: 'flawLevels' | 'lurkingPerilTypes';
}

/** A bill as a point on a drawing or an element of a model. */
export interface BillPosition {
  inspectionId: Id;
  inspectionType: string;
  qcState: string;
  elementId?: Id;
  elementName?: string;
  /** JSON texts, as the viewer gave them. */
  position?: string;
  positionCoordinate?: string;
  drawingPositionX?: number;
  drawingPositionY?: number;
  responsibleUserId?: Id;
  inspectionUserId?: Id;
  isCc?: boolean;
  isRectificationAssignment?: boolean;
}

export interface CheckPoint {
  id: Id;
  name: string;
  parentId?: Id | null;
  [field: string]: unknown;
}

export interface StandardItem {
  id: Id;
  parentId?: Id | null;
  name: string;
  /** HTML text. */
  content?: string;
}

export interface InspectionCompany {
  id: Id;
  name: string;
}

/**
 * A type without an entry here, such as 'practice', gets the word 'Practices' in bills(). With
 * root 'quality', 'inspection' leads to qualityInspection and 'practice' to qualityPractices.
 */
const TYPE_WORDS: Record<string, string> = { inspection: 'Inspection', acceptance: 'Acceptance' };

/** Lists and forms name "no id" as nothing, 0 or "0". */
const realId = (id: Id | null | undefined) => (id && String(id) !== '0' ? id : undefined);

/** Where the server has one kind of bill; `shared` holds for all that is asked there. */
export const billPlace = (root: BillName, shared?: RequestOptions) => {
  const inProject = (projectId: Id, path: string) => `/${root}/${projectId}/${path}`;
  return {
    inProject,
    inventory: (projectId: Id, path: string) => inProject(projectId, `${root}Inventory/${path}`),
    bills: (projectId: Id, type: string) => inProject(projectId, `${root}${TYPE_WORDS[type] ?? 'Practices'}`),
    repairs: (projectId: Id) => inProject(projectId, `${root}Rectification`),
    reviews: (projectId: Id) => inProject(projectId, `${root}Reviews`),
    // biome-ignore lint/suspicious/noExplicitAny: each caller names the shape that it asked for.
    read: <Data = any>(path: string, options?: RequestOptions) =>
      requestJSON<Data>(path, { ...shared, ...options }),
    // The options of one call are spread last and so win over shared. The merge is shallow: an
    // object inside the options replaces the shared one as a whole.
    readList: <Item>(path: string, options?: RequestOptions) =>
      requestList<Item>(path, { ...shared, ...options }),
    readPage: <Item>(path: string) => requestPage<Item>(path, shared),
    // biome-ignore lint/suspicious/noExplicitAny: as above.
    send: <Data = any>(...[method, path, body, options]: Parameters<typeof sendJSON>) =>
      sendJSON<Data>(method, path, body, { ...shared, ...options }),
  };
};

type Place = ReturnType<typeof billPlace>;

/** `edit` is the method by which a bill or a review is changed. */
export const billWrites = (
  { bills, repairs, reviews, send }: Place,
  edit: 'PUT' | 'PATCH' = 'PUT',
): BillWrites => ({
  // In this group a create or edit whose path ends in /commit submits, and one without it only
  // saves. The repeat key goes through repeatable into the options; a create that is tried again
  // has to pass the same key to be taken as the same create.
  createSaveInspection: (projectId, type, bill, repeatKey) =>
    send('POST', bills(projectId, type), bill, repeatable(repeatKey)),
  createSubmitInspection: (projectId, type, bill, repeatKey) =>
    send('POST', `${bills(projectId, type)}/commit`, bill, repeatable(repeatKey)),
  editSaveInspection: (projectId, id, type, bill, repeatKey) =>
    send(edit, `${bills(projectId, type)}/${id}`, bill, repeatable(repeatKey)),
  editSubmitInspection: (projectId, id, type, bill, repeatKey) =>
    send(edit, `${bills(projectId, type)}/${id}/commit`, bill, repeatable(repeatKey)),
  createDeleteInspection: (projectId, type, id, repeatKey) =>
    send('DELETE', `${bills(projectId, type)}/${id}`, undefined, repeatable(repeatKey)),
  createSubmitRepair: (projectId, rectification, repeatKey) =>
    send('POST', `${repairs(projectId)}/commit`, rectification, repeatable(repeatKey)),
  // Stays with PUT whatever edit says; edit holds for bills and reviews only.
  editSubmitRepair: (projectId, repairId, rectification, repeatKey) =>
    send('PUT', `${repairs(projectId)}/${repairId}/commit`, rectification, repeatable(repeatKey)),
  // The bill's id fills its place in the parameter list and stays unused, because the
  // rectification's own id is enough for the path.
  deleteRepair: (_billId, projectId, repairId, repeatKey) =>
    send('DELETE', `${repairs(projectId)}/${repairId}`, undefined, repeatable(repeatKey)),
  createSubmitReview: (projectId, review, repeatKey) =>
    send('POST', `${reviews(projectId)}/commit`, review, repeatable(repeatKey)),
  editSubmitReview: (projectId, reviewId, review, repeatKey) =>
    send(edit, `${reviews(projectId)}/${reviewId}/commit`, review, repeatable(repeatKey)),
  deleteReview: (_billId, projectId, reviewId, repeatKey) =>
    send('DELETE', `${reviews(projectId)}/${reviewId}`, undefined, repeatable(repeatKey)),
});

/** Rectifications and reviews that are kept for later, and the hand-over of a rectification. */
export const stepCalls = ({ repairs, reviews, read, send }: Place, edit: 'PUT' | 'PATCH' = 'PUT') => ({
  createSaveRepair: (projectId: Id, body: object, repeatKey: string) =>
    send<WrittenBill>('POST', repairs(projectId), body, repeatable(repeatKey)),
  editSaveRepair: (projectId: Id, repairId: Id, body: object) =>
    send<WrittenBill>('PUT', `${repairs(projectId)}/${repairId}`, body),
  createSaveReview: (projectId: Id, body: object, repeatKey: string) =>
    send<WrittenBill>('POST', reviews(projectId), body, repeatable(repeatKey)),
  editSaveReview: (projectId: Id, reviewId: Id, body: object, repeatKey?: string) =>
    send<WrittenBill>(edit, `${reviews(projectId)}/${reviewId}`, body, repeatable(repeatKey)),
  getRepairInfo: (projectId: Id, inspectionId: Id) =>
    read<ProgressInfo | null>(`${repairs(projectId)}/staged${toQuery({ inspectionId })}`),
  getReviewInfo: (projectId: Id, inspectionId: Id) =>
    read<ProgressInfo | null>(`${reviews(projectId)}/staged${toQuery({ inspectionId })}`),
  rectificationAssignment: (projectId: Id, assignment: AssignmentBody) =>
    send('POST', `${repairs(projectId)}/assignment`, assignment),
});

const listCalls = ({ inventory, readList, readPage }: Place, { checkpointQuery, defects }: BillKindCalls) => {
  const summary =
    (path: string) => (projectId: Id, id?: Id, name?: string, inspectionType?: string | null) => {
      // Here a real id shuts out the name, for safety as well: id 3 with name 'x' sends just the
      // id. An id of 0 falls back to the name.
      const checkpoint = realId(id) ? checkpointQuery(id, undefined) : checkpointQuery(undefined, name);
      // The server wants the query of a summary to begin with "&".
      const query = toQuery({ ...checkpoint, inspectionType }).replace('?', '&');
      // The literal ? comes before a query that now starts with &, so a summary by the name 'A B'
      // ends in summary?&qualityCheckpointName=A%20B.
      return readList<StateCount>(inventory(projectId, `${path}?${query}`));
    };
  return {
    getAll: (projectId: Id, page: number, size: number, filter?: InventoryFilter | null) => {
      // Both pairs of checkpoint names are accepted, and the general pair goes first. Since ??
      // takes 0 as a given value, a checkpointId of 0 means no id even when qualityCheckpointId is
      // set.
      const { checkpointId, checkpointName, qualityCheckpointId, qualityCheckpointName, ...rest } =
        filter ?? {};
      // Fields are named one by one, so a new filter field has no effect until it is added here.
      // toQuery keeps a number 0, as page=0 needs, which is why ids pass through realId first. The
      // computed key sends the one defect list that the kind names in defects.
      const query = toQuery({
        sort: 'updateTime,desc',
        page,
        size,
        ...checkpointQuery(
          realId(checkpointId ?? qualityCheckpointId),
          checkpointName ?? qualityCheckpointName,
        ),
        inspectionTypes: rest.inspectionTypes,
        qcState: rest.qcState,
        practiceQcStates: rest.practiceQcStates,
        sources: rest.sources,
        startDate: rest.startDate,
        endDate: rest.endDate,
        constructionCompanyId: realId(rest.constructionCompanyId),
        [defects]: rest[defects],
        statsType: rest.statsType,
      });
      return readPage<BillListRow>(inventory(projectId, `all${query}`));
    },
    getSummary: summary('all/qcState/summary'),
    getInspectionAndPracticeSummary: summary('inspectionAndPractice/summary'),
  };
};

/** Searches a kind's bills; the texts in which it looks are the server's. */
export const searchCall =
  ({ inventory, readPage }: Place) =>
  (projectId: Id, keywords: string, page: number, size: number) => {
    // Written by hand and not with toQuery, which leaves out empty texts: here keywords stays in
    // the address even when empty, as in ?keywords=&page=0&size=20. The words must be encoded,
    // since an & in them would begin a new parameter.
    const query = `?keywords=${encodeURIComponent(keywords)}&page=${page}&size=${size}`;
    return readPage<BillListRow>(inventory(projectId, `fuzzyMatchResults${query}`));
  };

/**
 * Sends the id twice, in the path and as fileId: bill 7 becomes 7/detail?fileId=7. The answer may
 * be null.
 */
export const detailCall =
  ({ inventory, read }: Place) =>
  (projectId: Id, id: Id) =>
    read<InspectionDetail | null>(inventory(projectId, `${id}/detail${toQuery({ fileId: id })}`));

const readCalls = ({ inProject, inventory, bills, read, readList }: Place, root: BillKindCalls['root']) => ({
  getPracticeDetail: (projectId: Id, id: Id) =>
    read<InspectionInfo | null>(`${bills(projectId, 'practice')}/${id}`),
  getInspectionCompanies: (projectId: Id) =>
    readList<InspectionCompany>(inventory(projectId, 'inspectionCompanys')),
  // The syncKey begins with the root, so the positions of quality and of safety do not share a
  // key.
  getDrawingPositions: (projectId: Id, drawingFileId: Id) =>
    readList<BillPosition>(inventory(projectId, `all/drawings/${drawingFileId}/drawingPositions`), {
      syncKey: `${root}DrawingPositions`,
    }),
  getElements: (projectId: Id, modelFileId: Id) =>
    readList<BillPosition>(inventory(projectId, `all/model/${modelFileId}/elements`)),
  getCheckPoints: (projectId: Id) =>
    readList<CheckPoint>(inProject(projectId, 'checkpoints/templates/whole?ifOther=true')),
  // The root stands in the path twice, once from inProject: project 1001 and id 5 give
  // /quality/1001/quality/checkpoints/project/5.
  getCheckpointsProject: (projectId: Id, id: Id) =>
    read(inProject(projectId, `${root}/checkpoints/project/${id}`), { syncKey: `${root}Checkpoints` }),
  // Templates are addressed without a project, so this path is built from the root directly and
  // not with inProject.
  getStandardsItems: (templateId: Id) =>
    readList<StandardItem>(`/${root}/acceptanceStandard/templates/${templateId}/standards/items`),
});

const statisticsCalls = ({ inProject, read }: Place) => {
  const readChart = (projectId: Id, chart: string, query: Parameters<typeof toQuery>[0]) =>
    read(inProject(projectId, `stats/${chart}${toQuery(query)}`));
  return {
    statistic:
      (chart: string) =>
      (projectId: Id, startDate: string, endDate: string, inspectionType?: string | null) =>
        readChart(projectId, chart, { startDate, endDate, inspectionType }),
    // Adds the company to the query unless it is missing, 0 or '0'. An empty inspectionType is
    // dropped as well, so '' and '0' leave just the two dates.
    companyStatistic:
      (chart: string) =>
      (
        projectId: Id,
        startDate: string,
        endDate: string,
        inspectionType?: string | null,
        companyId?: Id | null,
      ) =>
        readChart(projectId, chart, {
          startDate,
          endDate,
          inspectionType,
          constructionCompanyId: realId(companyId),
        }),
  };
};

/** The calls that quality and safety share. None of them looks at the mode. */
export const billCalls = (kind: BillKindCalls, shared?: RequestOptions) => {
  // One place serves all the groups below. Their results are spread into one object, so if two
  // groups used the same name, the later one would win.
  const place = billPlace(kind.root, shared);
  return {
    ...billWrites(place),
    ...stepCalls(place),
    ...listCalls(place, kind),
    search: searchCall(place),
    getDetail: detailCall(place),
    ...readCalls(place, kind.root),
    ...statisticsCalls(place),
  };
};

export type BillCalls = ReturnType<typeof billCalls>;
