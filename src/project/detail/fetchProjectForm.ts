/*
 * Gathers what the project form needs: the values and the lists to choose from, with the
 * departments read after the project.
 */
import { adminDeptsChildren, type Department } from '@/api/admin';
import { orNone } from '@/core/askTwice';
import type { Id } from '@/core/types';
import { getProjectInfoWithDicts } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { findUserTenant } from '@/services/tenantProjectApi';
import type { ProjectValues } from './projectFields';

/** The organisation that has the tenant's name, or else all groups. */
const fetchDepartments = async (): Promise<Department[]> => {
  const tenantId = tempProjectTenantId();
  const name = findUserTenant(tenantId)?.tenantName;
  const own = name ? await orNone(() => adminDeptsChildren(name, '', '', tenantId)) : [];
  // Exactly one match is needed: with none or several, the name does not settle which organisation
  // is meant, and the groups are offered.
  if (own.length === 1) return own;
  return orNone(() => adminDeptsChildren('', '', 'GROUP', tenantId));
};

export interface Choice {
  name: string;
  code: Id;
}

interface ProjectFormData {
  project: ProjectValues;
  choices: Record<string, Choice[]>;
}

/** A project, or an empty one, with what its form offers to choose from. */
export const fetchProjectForm = async (projectId?: Id): Promise<ProjectFormData | null> => {
  const known = await getProjectInfoWithDicts(projectId, tempProjectTenantId());
  // Stops before the departments are asked for.
  if (!known) return null;
  // The lists are split off so that they do not end up among the project's values.
  const { regionItems, typeItems, stateItems, ...project } = known;
  // A department's id becomes the code that the form stores as parentDeptId.
  const depts = (await fetchDepartments()).map(({ id, name }) => ({ code: id, name }));
  return { project, choices: { regionItems, typeItems, stateItems, depts } };
};
