import type { CoperationCorp, CoperationRole, Id } from '@/core/types';
import { getCoperationCorpsList, type ProjectDetail } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { groupUnits } from '../units/unitTypes';

/** All units of a project with their members. */
export const fetchUnits = async ({ id }: ProjectDetail): Promise<CoperationCorp[] | undefined> =>
  (await getCoperationCorpsList(id, null, true, tempProjectTenantId()))?.data;

interface FoundMember {
  corp: CoperationCorp;
  member: CoperationRole;
}

/** By login name, phone or name, the tenant's own people first; who belongs to two units is found twice. */
export const searchCorpMembers = (keyword: string, units: CoperationCorp[]): FoundMember[] =>
  groupUnits(units)
    .flatMap(group => group.units)
    .flatMap(corp =>
      (corp.coperationRoles ?? [])
        .filter(({ loginName, phone, name }) =>
          [loginName, phone, name].some(text => text?.includes(keyword)),
        )
        .map(member => ({ corp, member })),
    );

export interface MemberValues {
  loginName?: string;
  phone?: string;
  name?: string;
  title?: string;
  roleId?: Id;
  /** In days; -1 until the project ends. */
  authPeriod: number | string;
  active: boolean;
}

/** Its members are colleagues, who have their accounts already. */
export const hasOwnPeople = ({ coperationAuthEnum }: CoperationCorp): boolean =>
  coperationAuthEnum === 'NBDW';

const isMobile = (phone: string) => /^1[3-9]\d{9}$/.test(phone);

const checkPerson = (
  { loginName, phone, name }: Pick<MemberValues, 'loginName' | 'phone' | 'name'>,
  noPhone: string,
): string => {
  if (!loginName) return '请填写账号';
  if (!phone) return noPhone;
  if (!isMobile(phone)) return '请填写正确格式的手机号';
  return name ? '' : '请填写姓名';
};

/** Why a member cannot be added; nothing when he can. */
export const checkMember = (values: MemberValues, corp: CoperationCorp): string => {
  const noAccount = hasOwnPeople(corp)
    ? !values.loginName && '请选择账号'
    : checkPerson(values, '请填写手机号');
  return noAccount || (values.roleId ? '' : '请选择岗位名称');
};

export interface NewAccount {
  loginName: string;
  phone: string;
  name: string;
  sex: '' | 'MALE' | 'FEMALE';
}

export const checkAccount = (account: NewAccount): string =>
  checkPerson(account, '请填写手机号码') || (account.sex ? '' : '请选择性别');
