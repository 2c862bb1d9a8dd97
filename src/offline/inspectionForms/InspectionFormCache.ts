import type { Id } from '@/core/billTypes';
import type { ProcedureTemplate } from '@/core/inspectionFormTypes';
import type { Segment } from '@/core/types';
import { DbSchema } from '../DbSchema';
import { TableDao } from '../TableDao';

/** The prefix comes once for each part; stored rows have their keys so. */
const keyOf = (...parts: Id[]): string =>
  parts.reduce<string>((key, part) => `KEY_TAG_INSPECTIONFORM_MODEL_HISTORY_${key}_${part}`, '');

/** What the download of inspection forms keeps beside the forms; null where there was none. */
export class InspectionFormCache extends TableDao {
  constructor() {
    super(DbSchema.getCommonName());
  }

  saveMaximumSegments(projectId: Id, segments: Segment[]): Promise<void> {
    return this.updateJson(keyOf(projectId, 'maximumSegments'), segments);
  }

  getMaximumSegments(projectId: Id): Promise<Segment[] | null> {
    return this.queryDataValueJson(keyOf(projectId, 'maximumSegments'));
  }

  saveInspectionFormProcedureItems(projectId: Id, procedures: ProcedureTemplate[]): Promise<void> {
    return this.updateJson(keyOf(projectId, 'inspectionFormProcedureItems'), procedures);
  }

  getInspectionFormProcedureItems(projectId: Id): Promise<ProcedureTemplate[] | null> {
    return this.queryDataValueJson(keyOf(projectId, 'inspectionFormProcedureItems'));
  }
}
