import type { ComponentType } from 'react';
import type { InspectionCompany } from '@/api/billCalls';
import type { BillName, Id } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import type { BimFileEntry } from '@/services/BimFileEntry';
import type { BillService } from '@/services/bills/billService';
import type { RelevantBlueprint, RelevantModel } from '@/services/bimPages';
import type { BillTypeChoice, Choice, CreateParams, Draft } from './Draft';

/** A list that the first step needs, and what to tell when it cannot be loaded. */
export interface FormList {
  failure: string;
  load(projectId: Id): Promise<Draft>;
}

/** The choices of the first step, before they become fields of the bill. */
export interface Selection {
  selectedInspectionType: Partial<BillTypeChoice>;
  description: string;
  selectedSegment: Choice;
  selectedBuilding: Choice;
  relevantBlueprint: RelevantBlueprint;
  relevantModel: RelevantModel;
}

/** Which rows of a form are marked, by the name of the mark. */
export type Stars = Record<string, boolean>;

export interface RequiredField {
  name: string;
  star: string;
  isMissing(fields: Draft): boolean;
}

export interface FirstStepRowsProps<Own extends Selection> {
  navigation: Navigation;
  draft: Draft;
  selection: Own;
  stars: Stars;
  onChange(changes: Partial<Own>): void;
}

/** What differs between the kinds of bills while one is written. `Own` adds a kind's own choices. */
// biome-ignore lint/suspicious/noExplicitAny: the shared pages hand a kind's own choices only back to it.
export interface CreateKind<Own extends Selection = any> {
  /** Begins the keys of the slices and the names of the device's notices, and marks the texts for the user. */
  name: Exclude<BillName, 'measurement'>;
  title: string;
  submitPage: RouteName;
  chooseUserPage: RouteName;
  bills: BillService;
  getSupportInspectionTypes(): BillTypeChoice[];
  isDeletable(inspectionType: string, qcState: string): boolean;
  getInspectionCompanies(projectId: Id): Promise<InspectionCompany[]>;

  chooseBlueprint: typeof BimFileEntry.chooseBlueprintFromQualityNew;
  chooseElement: typeof BimFileEntry.chooseModelFromQualityNew;

  /** In the order in which failures are told. */
  lists: FormList[];
  assembleIncomingData(params?: CreateParams): Draft;
  /** The kind's own choices as the bill has them. */
  selectOwn(draft: Draft): Omit<Own, keyof Selection>;
  assembleCreateData(selection: Own): Draft;
  /** In the order in which missing ones are told. */
  requiredFields: RequiredField[];
  /** By these, and the photos, the form tells whether there is anything to lose. */
  comparedFields: string[];
  /** Its rows below the photos. */
  FirstStepRows: ComponentType<FirstStepRowsProps<Own>>;

  /** The row for the degree of the defect, where the user chooses one. */
  DegreeRow?: ComponentType<{ flawLevel: string; onChange(flawLevel: string): void }>;
  /** What the first step has put into the bill, as the server takes it. */
  toBody(draft: Draft): Draft;
}
