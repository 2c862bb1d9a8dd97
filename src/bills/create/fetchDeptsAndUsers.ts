/*
 * Loads the units of the project with their active members and puts them into the slice for
 * choosing people. The page state goes from loading to loaded or failed, and an answer is dropped
 * if that state has been replaced in the meantime. Keys chosen earlier are checked against the new
 * lists before these are stored.
 */
import type { Dispatch } from 'redux';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { storage } from '@/core/storage';
import type { CoperationCorp } from '@/core/types';
import { getCoperationCorpsList } from '@/services/projectBasics';
import type { CreateKind } from './CreateKind';
import {
  type ChooseUserState,
  failed,
  getChosenUsers,
  getCreateInfo,
  LOADED,
  type PageState,
  patchUIState,
  type RootState,
  setDeptsAndUsers,
  setNotificationUsers,
} from './createState';
import { toMemberKey } from './members';

const OWN_UNIT = 'NBDW';
const UNIT_TYPES = [OWN_UNIT, 'JLDW'];

/** The active members of each unit, the company's own units first. */
const sortMembers = (units: CoperationCorp[]): Omit<ChooseUserState, 'notificationUsers'> => {
  const isOwn = (unit: CoperationCorp) => unit.coperationAuthEnum === OWN_UNIT;
  // Two filters keep the given order within each group: units A, own B, C, own D become B, D, A,
  // C.
  const sorted = [...units.filter(isOwn), ...units.filter(unit => !isOwn(unit))];
  const withKeys = sorted.map(unit => {
    // A unit without roles stays in the list with no members.
    const members = (unit.coperationRoles ?? []).filter(({ active }) => active);
    return {
      unit,
      members: members.map(member => ({
        key: toMemberKey({ ...member, deptId: unit.deptId }),
        value: { ...member, deptId: unit.deptId },
      })),
    };
  });
  return {
    deptList: sorted.map(({ deptId }) => deptId),
    depts: Object.fromEntries(
      withKeys.map(({ unit, members }) => [
        unit.deptId,
        { ...unit, coperationRoles: members.map(({ key }) => key) },
      ]),
    ),
    users: Object.fromEntries(
      withKeys.flatMap(({ members }) => members.map(({ key, value }) => [key, value])),
    ),
  };
};

/** Loads the people to whom a bill can be copied, once in a creation. */
export const fetchDeptsAndUsers =
  (kind: CreateKind) =>
  async (dispatch: Dispatch, getState: () => RootState): Promise<void> => {
    const show = (choosePage: PageState) => dispatch(patchUIState(kind, { choosePage }));
    // People taken from the bill leave deptList null, so they do not pass for a finished load.
    if (getChosenUsers(kind, getState()).deptList?.length) return void show(LOADED);
    const loading: PageState = { loading: true, error: false };
    show(loading);
    const isWanted = () => getCreateInfo(kind, getState()).UIState.choosePage === loading;
    try {
      const units = (await getCoperationCorpsList(storage.loadProject(), UNIT_TYPES, true))?.data ?? [];
      if (!isWanted()) return;
      if (units.length === 0) return void show(failed('没有获取到单位信息'));
      const loaded = sortMembers(units);
      // Read after the wait, so that choices made in the meantime count.
      const { users, notificationUsers } = getChosenUsers(kind, getState());
      // A bill that was written elsewhere may be copied to others than are offered here. Who has left his unit goes.
      const isThere = (key: string) => key in loaded.users || !loaded.depts?.[users[key]?.deptId];
      // Suppose the bill names someone of unit 7 who is not among the loaded members. If unit 7
      // was loaded, the key goes; if it was not, the key stays.
      dispatch(setNotificationUsers(kind, notificationUsers.filter(isThere)));
      // Loaded entries win over known ones, and the people of units not offered here keep their
      // names.
      dispatch(setDeptsAndUsers(kind, { ...loaded, users: { ...users, ...loaded.users } }));
      show(LOADED);
    } catch (error) {
      ConsoleUtil.reportFault(error);
      // The failure of an abandoned load must not overwrite the state of a newer one.
      if (isWanted()) show(failed('获取单位下人员失败'));
    }
  };
