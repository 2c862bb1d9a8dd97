/*
 * Carries the set-up of a new measurement bill from loading the choices to opening the saved bill.
 * The thunks share the basicInfo state: fetchBasicInfo fills it with lists and preselections, a
 * picked element adds its name, type and items, and startMeasure checks it, builds the body from
 * it and sends it. The repeat key also lives there, so that a second attempt at saving goes out
 * under the same key as the first. State is read again after waiting, because the user can go on
 * choosing in the meantime.
 */
import type { Dispatch } from 'redux';
import type { Id } from '@/core/billTypes';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { type Answer, isRefusal } from '@/core/http';
import { isSameId } from '@/core/isSameId';
import type { MeasurementBody } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { updateData } from '@/core/updateData';
import { describeFailure } from '@/forms/describeFailure';
import { leaveForm, withoutAsking } from '@/forms/LeaveGuard';
import { newRepeatKey } from '@/forms/newRepeatKey';
import { oneWrite } from '@/forms/oneWrite';
import { refuse } from '@/forms/refuse';
import { TYPE_CODE_QUALITY_INSPECTION } from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import { NotCached, requireCached } from '@/services/basicData/NotCached';
import { isSentBefore } from '@/services/bills/openCreates';
import type { RelevantModel } from '@/services/bimPages';
import {
  createSaveMeasurementInspection,
  getMeasurementDictCurrentDeptType,
  getMeasurementDictDeptTypes,
  getMeasurementItems,
} from '@/services/measurementService';
import { findElementName } from '@/services/models/findElementName';
import { getPmbasicBuildings } from '@/services/projectBasics';
import { type BasicInfo, type MeasurementState, patchBasicInfo } from '../measurementSlices';
import { findElementType } from './findElementType';
import { findItemsFor } from './itemGroups';
import { buildBasicInfoRequestParams, findMissing } from './measurementBuilders';

type GetState = () => MeasurementState;

const basicInfoOf = (getState: GetState): BasicInfo => getState().measurementBasicInfo.basicInfo;

/**
 * One list that the form needs: it is stored in basicInfo under field. The text in empty is told
 * when the answer holds no entries, the one in failure when loading throws.
 */
interface List {
  field: keyof BasicInfo;
  load(projectId: Id): Promise<Answer<unknown[] | null> | null>;
  empty: string;
  failure: string;
}

/** In the order in which failures are told. */
const LISTS: List[] = [
  {
    field: 'participants',
    load: getMeasurementDictDeptTypes,
    empty: '未获取到参与方信息列表',
    failure: '获取参与方信息失败',
  },
  {
    field: 'userParticipant',
    load: getMeasurementDictCurrentDeptType,
    empty: '未获取到用户所在参与方信息列表',
    failure: '获取用户所在参与方信息失败',
  },
  {
    field: 'itemNodes',
    load: getMeasurementItems,
    empty: '未获取到细项列表',
    failure: '获取细项列表',
  },
  {
    field: 'buildings',
    load: getPmbasicBuildings,
    empty: '未获取到单体信息',
    failure: '获取单体信息失败',
  },
];

/**
 * Turns a thrown error into a message instead of rejecting, so that Promise.all in fetchBasicInfo
 * waits for every list and the choice of message does not depend on which request fails first.
 */
const loadList = async ({ field, load, empty, failure }: List) => {
  try {
    const data = requireCached(await load(storage.loadProject()))?.data;
    return data?.length ? { [field]: data } : { message: empty };
  } catch (error) {
    ConsoleUtil.reportFault(error);
    // NotCached brings its own text for the user, which takes precedence over the general one.
    return { message: error instanceof NotCached ? error.message : failure };
  }
};

/** Loads what the form offers. Answers what keeps the user from beginning a bill, if anything. */
export const fetchBasicInfo =
  () =>
  async (dispatch: Dispatch, getState: GetState): Promise<string | null> => {
    const answers: { message?: string }[] = await Promise.all(LISTS.map(loadList));
    // Promise.all keeps the order of LISTS: if the second and the fourth list fail, the message of
    // the second is told. Nothing is stored then, not even the lists that did load.
    const message = answers.find(answer => answer.message)?.message;
    if (message) return message;
    const lists: Partial<BasicInfo> = Object.assign({}, ...answers);
    // Read only after the lists have arrived, so that choices made during the wait are respected.
    // An existing repeat key is kept, as a bill may already have been sent under it.
    const { areaInfo, selectedParticipants, repeatKey = newRepeatKey() } = basicInfoOf(getState);
    const { buildings = [], userParticipant = [] } = lists;
    // Preselects only where nothing is chosen yet: the user's own parties if no party is selected,
    // and the building if the project has exactly one. With two buildings the user has to choose.
    dispatch(
      patchBasicInfo({
        ...lists,
        repeatKey,
        ...(selectedParticipants.length === 0 && { selectedParticipants: userParticipant }),
        ...(buildings.length === 1 &&
          !areaInfo.selectedBuilding && { areaInfo: { selectedBuilding: buildings[0] } }),
      }),
    );
    return null;
  };

/** All items of the chosen part of the works that are measured at elements of this type. */
export const filterMeaurementItems =
  (selectedElementType: BasicInfo['selectedElementType']) => (dispatch: Dispatch, getState: GetState) => {
    const { itemNodes, selectedPartial } = basicInfoOf(getState);
    // Without an element type this gives an empty list, so the items selected before are cleared
    // as well.
    const selectedItems = findItemsFor(itemNodes, selectedPartial?.id, selectedElementType?.elementTypeId);
    dispatch(patchBasicInfo({ selectedElementType, selectedItems }));
  };

/** Takes over an element that was picked on a model, with whatever is known of it. */
export const dispatchModelInfo =
  (element: RelevantModel) =>
  async (dispatch: Dispatch, getState: GetState): Promise<void> => {
    // Kept from before the first patch, to be put back if the lookup below fails.
    const { relevantModel: before, selectedElementType, selectedItems } = basicInfoOf(getState);
    // True only if an element was there before and its id differs. For a first element, or the
    // same one picked again, the chosen type and items stay.
    const isAnother = !!before.elementId && !isSameId(before.elementId, element.elementId);
    dispatch(
      patchBasicInfo({
        relevantModel: element.elementId ? element : {},
        // What is measured at a slab says nothing about a column.
        ...(isAnother && { selectedElementType: undefined, selectedItems: [] }),
      }),
    );
    if (!element.elementId) return;
    // The user may have picked another element since.
    const isCurrent = () => basicInfoOf(getState).relevantModel === element;
    try {
      const [elementName, elementType] = await Promise.all([
        findElementName(element),
        findElementType(element),
      ]);
      if (!isCurrent()) return;
      dispatch(patchBasicInfo({ relevantModel: { ...element, elementName } }));
      // Replaces the selected items with those of the found type. If no type was found, the
      // selection stays as the first patch left it.
      if (elementType) filterMeaurementItems(elementType)(dispatch, getState);
    } catch {
      if (!isCurrent()) return;
      dispatch(
        patchBasicInfo({
          relevantModel: before.elementName ? before : {},
          ...(isAnother && { selectedElementType, selectedItems }),
        }),
      );
      Toast.info('获取构件属性失败');
    }
  };

/** One bill, however often its answer gets lost. */
const create =
  (projectId: Id, body: MeasurementBody) =>
  async (dispatch: Dispatch, getState: GetState): Promise<Id | undefined> => {
    const { repeatKey = newRepeatKey() } = basicInfoOf(getState);
    // Stored before sending: if the answer gets lost, the next attempt finds this key in the state
    // and repeats the same creation.
    dispatch(patchBasicInfo({ repeatKey }));
    try {
      return (await createSaveMeasurementInspection(projectId, body, repeatKey)).data?.id;
    } catch (error) {
      // After a refusal, or when the bill turns out to have been sent before, the next attempt
      // needs a key of its own. After other errors it is open whether the bill was created, so the
      // key stays.
      if (isRefusal(error) || isSentBefore(error)) dispatch(patchBasicInfo({ repeatKey: newRepeatKey() }));
      throw error;
    }
  };

/** Opens the bill in the place of the pages on which it was set up, unless the user was taken elsewhere meanwhile. */
const openBill = (navigation: Navigation, id: Id) => {
  const routes = navigation.getState?.().routes ?? [];
  const start = routes.findIndex(({ name }) => name === 'MeasurementPartialPage');
  // The user is on another page by now, so the new bill is not opened. Two is passed if
  // MeasurementPartialPage is among the routes, otherwise one.
  if (!navigation.isFocused()) return leaveForm(navigation, start < 0 ? 1 : 2);
  const item = { value: { id, inspectionType: TYPE_CODE_QUALITY_INSPECTION } };
  storage.replaceNext(navigation, 'MeasurementEditPage', { item });
  if (start >= 0) storage.resetActions(navigation, {}, start, 1);
};

/** Saves what is to be measured, and goes on to measuring it. */
export const startMeasure =
  (navigation: Navigation) =>
  async (dispatch: Dispatch, getState: GetState): Promise<void> => {
    const missing = findMissing(basicInfoOf(getState));
    if (missing) return refuse(missing);
    await oneWrite(async () => {
      try {
        const body = buildBasicInfoRequestParams(basicInfoOf(getState));
        const id = await create(storage.loadProject(), body)(dispatch, getState);
        // An answer without an id counts as a failure too: there is no bill to open, and the form
        // stays as it is.
        if (!id) return Toast.info('保存数据失败');
        dispatch(updateData());
        Toast.hide();
        withoutAsking(() => openBill(navigation, id));
      } catch (error) {
        Toast.info(await describeFailure('保存数据失败', error));
      }
    });
  };
