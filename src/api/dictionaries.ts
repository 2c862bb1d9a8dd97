/*
 * Reads the dictionaries of the master data and adds entries to them. There are two forms of
 * reading: dictQuery gives entries with their values under props, dictQueryFlatJson gives flat
 * items, and loaderOf binds the flat form to one dictionary. Both put the kind of entry in the
 * address and the filter in the body of a POST. Two short lists come from fixedList without a
 * request, in the same shape of answer.
 */
import type { Answer, RequestOptions } from '@/core/http';
import { toQuery } from '@/core/toQuery';
import type { DictItem, TenantId } from '@/core/types';
import { toList } from './requestList';
import { sendJSON } from './sendJSON';
import { tenantHeader } from './tenantHeader';

/** An entry as the plain query gives it. */
export interface DictEntity<Props = { code: string; name: string }> {
  id: string | number;
  props: Props;
}

/**
 * Without a tenant this asks as tenant '0', while dictQueryFlatJson hands undefined on to
 * tenantHeader.
 */
export const dictQuery = <Props = DictEntity['props']>(
  entityType: string,
  query: object = {},
  tenantId: TenantId = '0',
) =>
  toList<DictEntity<Props>>(
    sendJSON(
      'POST',
      `/basis/masterData/basicData/query${toQuery({ entityType })}`,
      query,
      tenantHeader(tenantId),
    ),
  );

export const dictQueryFlatJson = <Item = DictItem>(
  entityType: string,
  query: object = {},
  tenantId?: TenantId,
) =>
  toList<Item>(
    sendJSON(
      'POST',
      `/basis/masterData/basicData/flatJson/list${toQuery({ entityType })}`,
      query,
      tenantHeader(tenantId),
    ),
  );

/**
 * Sets no tenant itself; a caller who needs one must bring it in the options.
 */
export const dictAdd = (entityType: string, item: object, options?: RequestOptions) =>
  sendJSON<DictEntity>('POST', `/basis/masterData/basicData${toQuery({ entityType })}`, item, options);

export const loadDesignPhaseDict = () => dictQuery('DesignPhaseDict');

/**
 * Sends an empty filter, so no condition narrows the list, and the tenant is chosen at each call.
 */
const loaderOf =
  <Item = DictItem>(entityType: string) =>
  (tenantId?: TenantId) =>
    dictQueryFlatJson<Item>(entityType, {}, tenantId);

/** Asks the server in every mode; the service of the same name also knows the copy on the phone. */
export const getPmbasicSpecialty = loaderOf('SpecialtyDict');
export const loadPartnerCategoryDict = loaderOf('PartnerCategoryDict');
export const loadMeasurementJudgeTypeDict = loaderOf('MeasurementJudgeTypeDict');
export const loadSafetyLurkingPerilAddressDict = loaderOf('SafetyLurkingPerilAddressDict');
export const loadSafetyLurkingPerilTypeDict = loaderOf('SafetyLurkingPerilTypeDict');
export const getProjectRegionItems = loaderOf('RegionDict');
export const getProjectTypeItems = loaderOf('BusinessTypeDict');
export const getProjectStateItems = loaderOf('ProjectStageDict');
export const getDeliveryStandardDict = loaderOf('BuildingDeliveryStandardDict');
export const getBuildingBusinessTypeDict = loaderOf('BuildingBusinessTypeDict');
export const getCompletionStandardDict = loaderOf('BuildingCompletionStandardDict');
export const getBaiscTypeDict = loaderOf('BuildingBaiscTypeDict');
export const getDisinfectionSterilizationAreaDict = loaderOf('DisinfectionSterilizationAreaDict');
export const getAntiEpidemicSuppliesDict = loaderOf<DictItem & { unit: string }>('AntiEpidemicSuppliesDict');

/**
 * Codes come from the position, counted from 1: '走廊' is l1 and '前台' is l4. Inserting or moving a
 * name changes the codes after it, so new names belong at the end.
 */
const fixedList = (prefix: string, names: string[]) => async (): Promise<Answer<DictItem[]>> => ({
  data: names.map((name, index) => ({ code: `${prefix}${index + 1}`, name })),
});

export const getDisinfectionSterilizationLocationDict = fixedList('l', ['走廊', '门卫室', '入口', '前台']);
export const getDisinfectionSterilizationMethodDict = fixedList('m', ['喷雾', '清洗', '高温']);
