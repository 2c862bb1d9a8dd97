import type { PickedFile } from '@/api/attachment';
import type { InspectionCompany } from '@/api/billCalls';
import type { Supporter } from '@/api/projectBasics';
import type { BillBody, Id } from '@/core/billTypes';
import type { Building, Segment } from '@/core/types';
import type { RelevantBlueprint, RelevantModel } from '@/services/bimPages';

/** For what is put together field by field: the compiler asks for one that was forgotten. */
export type EveryField<Fields> = { [Field in keyof Required<Fields>]: Fields[Field] };

/** An entry of a list, as forms choose it; empty while nothing is chosen. */
export interface Choice {
  id?: Id | null;
  name?: string | null;
}

export interface BillTypeChoice {
  code: string;
  name: string;
}

export interface CopiedUser {
  userId: Id;
  userName: string;
  deptId: Id;
  deptName?: string;
}

/**
 * The bill that is being written: its own fields, and the lists that its form chooses from. In it `position`
 * and `positionCoordinate` are objects; the server has them as JSON texts.
 */
export interface Draft extends BillBody, RelevantBlueprint {
  strovaFileId?: Id;
  elementId?: Id;
  elementName?: string;
  position?: unknown;
  positionCoordinate?: unknown;
  files?: PickedFile[];
  segmentId?: Id | null;
  segmentName?: string | null;
  buildingId?: Id | null;
  buildingName?: string | null;
  inspectionCompanyId?: Id | null;
  inspectionCompanyName?: string | null;
  constructionCompanyId?: Id | null;
  constructionCompanyName?: string | null;
  responsibleUserName?: string;
  responsibleUserTitle?: string;
  notifyAllConstructionDept?: boolean;
  notificationUsers?: CopiedUser[];
  flawLevel?: string | null;

  inspectionTypes?: BillTypeChoice[];
  buildings?: Building[];
  segments?: Segment[];
  inspectionCompanies?: InspectionCompany[];
  constructionCompanies?: Supporter[];
  /** The bill as it was loaded or last saved; nothing before that. */
  inspectionDetail?: Draft;
  /** The first step before the user has changed anything, with what chose itself; nothing once the bill was saved. */
  start?: Draft;
  /** What the second step holds, complete or not, in case the app ends. */
  chosen?: Draft;
  /** Of a create without an answer: nobody knows whether the server has the bill. */
  repeatKey?: string;
}

/** What the page that opens the form knows of the new bill, or the list row of the bill to edit. */
export interface CreateParams {
  item?: { value?: { id: Id; inspectionType?: string } };
  relevantModel?: RelevantModel;
  relevantBlueprint?: RelevantBlueprint;
  [field: string]: unknown;
}
