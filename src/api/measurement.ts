import type { BillListRow, Id, InventoryFilter, StateCount } from '@/core/billTypes';
import { type RequestOptions, requestJSON } from '@/core/http';
import type { MeasurementItemRecord } from '@/core/measurementTypes';
import { toQuery } from '@/core/toQuery';
import type { DictItem } from '@/core/types';
import { type BillPosition, billPlace, billWrites, detailCall, searchCall, stepCalls } from './billCalls';
import { requestList, requestPage } from './requestList';
import { repeatable, sendJSON } from './sendJSON';

/** A node of the catalogue: a part of the works, or below it one with items. */
export interface MeasurementItemNode {
  id: Id;
  parentId?: Id | null;
  name: string;
  hasContent: boolean;
  items?: MeasurementItem[] | null;
}

export interface MeasurementItem {
  id: Id;
  name: string;
  elementTypes: { elementTypeId: string; elementTypeName?: string }[] | null;
}

export interface Bound {
  value?: string | number | null;
  /** The bound itself still passes. */
  containBoundary?: boolean;
}

export interface MeasurementStandard {
  min?: Bound | null;
  max?: Bound | null;
  unit?: string;
}

export interface MeasurementItemDetail extends MeasurementItem {
  judgeType: DictItem;
  standard: MeasurementStandard;
  /** How many points have to be measured. */
  checkPointCount: number;
  specialityName?: string;
  description?: string;
  files?: { objectId?: string; name?: string }[] | null;
}

export interface ElementType {
  id: Id;
  parentId?: Id | null;
  specialtyId: Id;
  /** Begins with the name of the specialty and "_". */
  fullName: string;
  /** What the elements of models name as their family. */
  elementTypeId: string;
  name: string;
}

/** The results at one element of a model. */
export interface MeasuredElement {
  elementId: Id;
  measurementInspectionElementInfos: { items: MeasurementItemRecord[] | null }[] | null;
}

const { inventory, bills } = billPlace('measurement');

/** The date of the end no longer belongs to the period. Several states are joined by commas. */
export const getMeasurementInventoryAll = (
  projectId: Id,
  qcState: string,
  page = 0,
  size = 10,
  startDate?: string,
  endDate?: string,
  options?: RequestOptions,
) => {
  const period = toQuery({ startDate, endDate }).replace('?', '&');
  const query = `?sort=updateTime,desc&page=${page}&size=${size}&qcState=${encodeURIComponent(qcState)}`;
  return requestPage<BillListRow>(
    inventory(projectId, `all${query.replaceAll('%2C', ',')}${period}`),
    options,
  );
};

export const getMeasurementInventorySummary = (projectId: Id, options?: RequestOptions) =>
  requestList<StateCount>(inventory(projectId, 'all/qcState/summary'), options);

export const measurementCallsWith = (shared?: RequestOptions) => {
  const place = billPlace('measurement', shared);
  return {
    ...billWrites(place, 'PATCH'),
    ...stepCalls(place, 'PATCH'),
    getAll: (projectId: Id, page: number, size: number, filter?: InventoryFilter | null) =>
      getMeasurementInventoryAll(
        projectId,
        (filter?.qcState ?? []).join(','),
        page,
        size,
        filter?.startDate,
        filter?.endDate,
        shared,
      ),
    getDetail: detailCall(place),
    search: searchCall(place),
    getInspectionAndPracticeSummary: (projectId: Id) => getMeasurementInventorySummary(projectId, shared),
  };
};

/** The server's calls for measurements, in the form that all bills share. */
export const measurementCalls = measurementCallsWith();

/** Accepts a bill by hand, whatever was measured. */
export const qualifiedMeasurementInspection = (
  projectId: Id,
  id: Id,
  repeatKey?: string,
  options?: RequestOptions,
) =>
  sendJSON('POST', `${bills(projectId, 'inspection')}/${id}/qualified`, undefined, {
    ...options,
    ...repeatable(repeatKey),
  });

/** The kinds of units that take part in measurements. */
export const getMeasurementDictDeptTypes = () =>
  requestList<DictItem>('/measurement/measurementDict/deptTypes', {
    syncKey: 'getMeasurementDictDeptTypes',
  });

/** Those to which the asking user belongs; without one he can begin no bill. */
export const getMeasurementDictCurrentDeptType = (projectId: Id) =>
  requestList<DictItem>(inventory(projectId, 'currentDeptType'), {
    syncKey: 'getMeasurementInventoryCurrentDeptType',
  });

export const getMeasurementInventoryDrawingPositions = (projectId: Id, drawingFileId: Id) =>
  requestList<BillPosition>(inventory(projectId, `all/drawings/${drawingFileId}/drawingPositions`), {
    syncKey: 'getMeasurementBluePrintDots',
  });

export const getMeasurementItems = () =>
  requestList<MeasurementItemNode>('/measurement/measurementItems', {
    syncKey: 'getMeasurementItems',
  });

export const getMeasurementItem = (itemId: Id) =>
  requestJSON<MeasurementItemDetail | null>(`/measurement/measurementItems/${itemId}`);

export const searchMeasurementItems = (elementTypeId: Id, partialId: Id) =>
  requestList<MeasurementItem>(
    `/measurement/measurementItems/search${toQuery({ elementTypeId, partialId })}`,
    { syncKey: 'searchMeasurementItems' },
  );

export const getElementTypeList = () =>
  requestList<ElementType>('/pmbasic/elementType', { syncKey: 'getElementTypeList' });

/** The parts into which the works are divided. */
export const getPartials = () =>
  requestList<{ id: Id; name: string }>('/measurement/measurementDict/partials', {
    syncKey: 'getPartials',
  });

/** The elements of a model at which something was measured. */
export const getElementIdsByModelId = (projectId: Id, modelFileId: Id, partialId?: Id | null) =>
  requestList<Id>(inventory(projectId, `all/model/${modelFileId}/elements${toQuery({ partialId })}`));

export const getListByElementIds = (
  projectId: Id,
  modelFileId: Id,
  partialId: Id | null | undefined,
  elementIds: Id[] = [],
) =>
  requestList<MeasuredElement>(
    inventory(
      projectId,
      `all/model/${modelFileId}/elements/Inspections${toQuery({ partialId, elementIds: elementIds.join(',') })}`,
    ),
  );
