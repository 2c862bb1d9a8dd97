import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { CoperationCorp, CoperationRole, MembershipId } from '@/core/types';
import type { Section } from '../lists/paging';

/** A member as the picker hands it over; the user's own entry of the flat list has no unit. */
export interface PickedUser extends Partial<CoperationRole> {
  userId: MembershipId;
  name: string;
  userName: string;
  deptId?: string | number;
  coperationId?: string | number;
  coperationName?: string;
  selected: boolean;
}

export interface MemberItem {
  key: string;
  value: PickedUser;
}

/** A unit with all its members; the flat list counts as one unit. */
export interface UnitEntry {
  name?: string;
  deptId?: string | number;
  coperationName?: string;
  coperationAuthEnum?: string;
  childrens: MemberItem[];
}

export interface MemberLists {
  data: Section<MemberItem>[];
  depts: UnitEntry[];
}

interface UserReference {
  userId: string | number;
}

export interface ListOptions {
  /** Shown as chosen; a single choice leaves them out instead. */
  selectedUsers: UserReference[];
  single: boolean;
  /** Who is offered; the user's own entry is asked about with `isSelf`. */
  filter?(user: UserReference, isSelf?: boolean): boolean;
  /** One foldable section for each unit. */
  section: boolean;
}

const isAmong = (users: UserReference[], { userId }: UserReference) =>
  users.some(user => isSameId(user.userId, userId));

const toPickedUser = (
  unit: CoperationCorp,
  member: CoperationRole,
  selected: UserReference[],
): PickedUser => ({
  ...member,
  deptId: unit.deptId,
  coperationId: unit.coperationId,
  coperationName: unit.coperationName,
  userName: member.name,
  selected: isAmong(selected, member),
});

const membersOf = (unit: CoperationCorp, { selectedUsers, filter }: ListOptions): PickedUser[] =>
  (unit.coperationRoles ?? [])
    .map(member => toPickedUser(unit, member, selectedUsers))
    .filter(user => !filter || filter(user));

const buildSections = (units: CoperationCorp[], options: ListOptions): MemberLists => {
  const depts = units.map(unit => ({
    deptId: unit.deptId,
    coperationName: unit.coperationName,
    coperationAuthEnum: unit.coperationAuthEnum,
    childrens: membersOf(unit, options).map(value => ({ key: String(value.id), value })),
  }));
  const data = depts.map(({ deptId, childrens }) => ({
    key: String(deptId),
    data: childrens.some(({ value }) => value.selected) ? childrens : [],
  }));
  return { data, depts };
};

const findSelf = ({ selectedUsers, filter }: ListOptions): PickedUser[] => {
  const { id: userId } = storage.currentTenant();
  if (userId === undefined || (filter && !filter({ userId }, true))) return [];
  const { name = '', phone } = storage.loadUserInfo().accountInfo ?? {};
  return [{ userId, name, userName: name, phone, selected: isAmong(selectedUsers, { userId }) }];
};

const buildFlatList = (units: CoperationCorp[], options: ListOptions): MemberLists => {
  const self = options.single ? [] : findSelf(options);
  const members = units
    .flatMap(unit => membersOf(unit, options))
    .filter(user => user.active && !(options.single && user.selected));
  // Who belongs to two units, or is the user, would be listed and then chosen twice.
  const byId = new Map<string, PickedUser>();
  for (const user of [...self, ...members]) {
    const key = String(user.userId);
    if (!byId.has(key)) byId.set(key, user);
  }
  const childrens = [...byId].map(([key, value]) => ({ key, value }));
  return {
    data: childrens.length > 0 ? [{ key: 'all', data: childrens }] : [],
    depts: [{ name: 'all', childrens }],
  };
};

export const buildMemberLists = (units: CoperationCorp[], options: ListOptions): MemberLists =>
  options.section ? buildSections(units, options) : buildFlatList(units, options);

const toPattern = (keyword: string): RegExp => {
  try {
    return new RegExp(keyword, 'i');
  } catch {
    return new RegExp(keyword.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'), 'i');
  }
};

/** Members whose name or phone matches, also those of folded units. */
export const searchMembers = (depts: UnitEntry[], keyword: string): MemberItem[] => {
  const pattern = toPattern(keyword);
  return depts
    .flatMap(dept => dept.childrens)
    .filter(({ value }) => pattern.test(`${value.name} , ${value.phone}`));
};
