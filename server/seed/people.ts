/*
 * Defines the two tenants, the rights that go with each type of unit, and the accounts with their
 * memberships, and writes them into the records. An account is one login; each of its memberships
 * ties it to a tenant with its own rights and projects. seedPeople fills in what an entry leaves
 * out, so the list holds only what is particular to a person. The exported ids are shared with the
 * other seeds, which refer to the same tenants, projects and memberships.
 */
import { type Account, hashPassword, type Membership } from '../auth';
import type { UnitType } from '../organisation';
import type { Records } from '../records';

export const TENANT = 9001;
export const PORTAL_TENANT = 9002;
export const FIRST_PROJECT = 1001;
export const SECOND_PROJECT = 1002;

const LOCK_MS = 10 * 60 * 1000;

const BROWSE = ['BrowseAll'];
const OWN_WORK = [...BROWSE, 'ModifySelf', 'DeleteSelf'];
const RECTIFY = [...BROWSE, 'ModifyGrant'];
const EVERYTHING = ['BrowseAll', 'ModifyAll', 'ModifyGrant', 'ModifySelf', 'DeleteAll', 'DeleteSelf'];

/** Each party takes its own steps when material arrives. */
const TAKES_STEPS = { Domvale_Integration_Quality_Facility: [...OWN_WORK, 'ModifyGrant'] };

/** A supervisor records and reviews; the repair is the contractor's. */
const SUPERVISOR = {
  '*': OWN_WORK,
  Domvale_Integration_InspectionForm_Check: EVERYTHING,
  ...TAKES_STEPS,
  Domvale_Integration_Quality_Rectification: BROWSE,
  Domvale_Integration_Safety_Rectification: BROWSE,
  Domvale_Integration_Measurement_Rectification: BROWSE,
};

/**
 * The counterpart of SUPERVISOR: the three rectification entries carry ModifyGrant here, where the
 * supervisor can only browse.
 */
const CONTRACTOR = {
  '*': BROWSE,
  ...TAKES_STEPS,
  Domvale_Integration_Quality_Rectification: RECTIFY,
  Domvale_Integration_Safety_Rectification: RECTIFY,
  Domvale_Integration_Measurement_Rectification: RECTIFY,
};

/** Only who manages the tenant may delete a whole project. */
const PRINCIPAL = { '*': EVERYTHING, Domvale_Project_List: [...BROWSE, 'ModifyAll'] };

/** What the people of a unit need for their part in a project. */
export const RIGHTS_OF_UNITS: Record<UnitType, Membership['rights']> = {
  JLDW: SUPERVISOR,
  SGDW: CONTRACTOR,
  SJDW: { '*': BROWSE },
  JSDW: PRINCIPAL,
  NBDW: PRINCIPAL,
};

/**
 * "as const" keeps unitType a literal; widened to string it would no longer fit the UnitType of a
 * membership.
 */
const SUPERVISES = { unitType: 'JLDW', role: '总监理工程师', rights: SUPERVISOR } as const;
/**
 * Unlike PRINCIPAL this has no narrower entry for Domvale_Project_List, so these memberships don't
 * get that restriction.
 */
const MANAGES = { unitType: 'NBDW', role: '甲方代表', rights: { '*': EVERYTHING } } as const;

interface Person extends Partial<Account> {
  id: number;
  login: string;
  name: string;
  memberships: (Partial<Membership> & { id: number; tenantId: number })[];
}

/**
 * A function rather than a constant, so the lock of account 11 ends ten minutes after the call and
 * not after the module was loaded.
 */
const people = (): Person[] => [
  {
    id: 7,
    login: 'supervisor',
    name: '监理甲',
    memberships: [
      { id: 501, tenantId: TENANT, unitId: 1, ...SUPERVISES },
      { id: 601, tenantId: PORTAL_TENANT, unitId: 21, ...SUPERVISES },
    ],
  },
  {
    id: 8,
    login: 'contractor',
    name: '施工甲',
    memberships: [
      { id: 502, tenantId: TENANT, unitId: 2, unitType: 'SGDW', role: '项目经理', rights: CONTRACTOR },
    ],
  },
  {
    id: 9,
    login: 'viewer',
    name: '施工乙',
    memberships: [
      {
        id: 503,
        tenantId: TENANT,
        unitId: 2,
        unitType: 'SGDW',
        role: '施工员',
        rights: { '*': BROWSE },
        projectIds: [FIRST_PROJECT],
      },
    ],
  },
  {
    id: 10,
    login: 'owner',
    name: '业主甲',
    memberships: [
      { id: 504, tenantId: TENANT, unitId: 4, ...MANAGES },
      { id: 604, tenantId: PORTAL_TENANT, unitId: 24, ...MANAGES },
    ],
  },
  {
    id: 11,
    login: 'locked',
    name: '锁定账户',
    lockedUntil: Date.now() + LOCK_MS,
    memberships: [{ id: 505, tenantId: TENANT, rights: { '*': BROWSE } }],
  },
  {
    id: 12,
    login: 'newcomer',
    name: '新账户',
    hasInitialPassword: true,
    memberships: [{ id: 506, tenantId: TENANT, rights: { '*': BROWSE } }],
  },
];

/**
 * Searches the seed list, not the records, so later changes to a membership don't show. 502 gives
 * SGDW; 505 has no unit and gives undefined, as does an unknown id.
 */
export const firstUnitType = (membershipId: number): UnitType | undefined =>
  people()
    .flatMap(({ memberships }) => memberships)
    .find(({ id }) => id === membershipId)?.unitType;

/**
 * The portal's 2001 repeats PORTAL_PROJECT of organisation.ts, and the two have to stay equal.
 */
export const PROJECTS_OF_TENANT: Record<number, number[]> = {
  [TENANT]: [FIRST_PROJECT, SECOND_PROJECT],
  [PORTAL_TENANT]: [2001],
};

export const seedPeople = (records: Records): void => {
  records.of('tenants').insert({ id: TENANT, name: '测试地产' });
  records.of('tenants').insert({ id: PORTAL_TENANT, name: '示范集团' });
  const password = hashPassword('abc123');
  // The account is spread after phone and password, so an entry could bring its own.
  for (const { memberships, ...account } of people()) {
    const phone = `1380000${String(account.id).padStart(4, '0')}`;
    records.of<Account>('accounts').insert({ phone, password, ...account });
    // Defaults come before the spread: the viewer keeps only FIRST_PROJECT, while the others get
    // all projects of their tenant.
    for (const membership of memberships) {
      records.of<Membership>('memberships').insert({
        accountId: account.id,
        projectIds: PROJECTS_OF_TENANT[membership.tenantId],
        rights: {},
        ...membership,
      });
    }
  }
};
