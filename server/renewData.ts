import { renameNumbered } from './attachments';
import type { Account } from './auth';
import { renewWork } from './createPerson';
import { addDocuments } from './documents/addDocuments';
import { beginPeriods } from './members';
import type { Records } from './records';
import { addRoles, moveDepartment } from './seed/departments';

const listProjects = (records: Records) =>
  records
    .of('tenants')
    .list()
    .flatMap(({ id: tenantId }) =>
      records
        .of('projects')
        .list({ tenantId })
        .map(({ id: projectId }) => ({ tenantId, projectId })),
    );

/** Nobody can type the blanks that once came with a name. */
const trimLogins = (records: Records) => {
  const accounts = records.of<Account>('accounts');
  for (const { id, login } of accounts.list()) {
    const trimmed = login.trim();
    if (trimmed !== login && !accounts.find('login', trimmed)) accounts.update(id, { login: trimmed });
  }
};

/** Puts right what an older server has stored in another way, or not at all. */
export const renewData = (records: Records): void => {
  renameNumbered(records);
  renewWork(records);
  trimLogins(records);
  addRoles(records);
  moveDepartment(records);
  for (const scope of listProjects(records)) {
    addDocuments(records, scope);
    beginPeriods(records, scope);
  }
};
