import { createHash } from 'node:crypto';
import type { AttachmentRef } from './attachments';
import type { UnitType } from './organisation';
import type { Records, Scope, Stored } from './records';

interface Bound {
  value: number;
  containBoundary: boolean;
}

/** A part of the works, or below it a group of items. */
export interface MeasurementNode {
  name: string;
  parentId: number | null;
}

/** What is measured, and how it is judged. */
export interface MeasurementItem {
  nodeId: number;
  name: string;
  judgeType: { code: string; name: string };
  standard: { min?: Bound; max?: Bound; unit: string };
  checkPointCount: number;
  elementTypes: { elementTypeId: string; elementTypeName: string }[];
  specialityName: string;
  description: string;
  files: AttachmentRef[];
}

export interface ElementType {
  parentId: number | null;
  specialtyId: number;
  fullName: string;
  elementTypeId: string;
  name: string;
}

/** Models mark each element with that of its family. */
export const elementTypeIdOf = (family: string): string =>
  createHash('md5').update(family).digest('hex').slice(0, 16);

export const itemsOf = (records: Records, scope: Scope): Stored<MeasurementItem>[] =>
  records.of<MeasurementItem>('measurementItems').list({ tenantId: scope.tenantId });

/** The catalogue as one flat list; groups carry their items. */
export const itemTreeOf = (records: Records, scope: Scope) => {
  const items = itemsOf(records, scope);
  const toItem = ({ id, name, elementTypes }: Stored<MeasurementItem>) => ({ id, name, elementTypes });
  return records
    .of<MeasurementNode>('measurementNodes')
    .list({ tenantId: scope.tenantId })
    .map(node => {
      const own = items.filter(({ nodeId }) => nodeId === node.id).map(toItem);
      return { ...node, hasContent: node.parentId !== null, ...(node.parentId !== null && { items: own }) };
    });
};

export const DEPT_TYPES = [
  { code: 'Domvale_Measurement_Dept_Type_Construct', name: '施工方' },
  { code: 'Domvale_Measurement_Dept_Type_Domvale', name: '建设方' },
  { code: 'Domvale_Measurement_Dept_Type_Supervision', name: '监理方' },
];

/** As which party a unit measures; a designer does not. */
export const deptTypesOf = (unit: UnitType | undefined) => {
  const parties: Partial<Record<UnitType, string>> = {
    SGDW: '施工方',
    NBDW: '建设方',
    JSDW: '建设方',
    JLDW: '监理方',
  };
  return DEPT_TYPES.filter(({ name }) => unit && name === parties[unit]);
};
