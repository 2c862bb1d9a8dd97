import type { FacilityProps } from '@/api/facility';
import type { Id } from '@/core/billTypes';

/** The name of a material or a piece of equipment, as an application takes it. */
export interface FacilityNameEntry extends FacilityProps {
  id: Id;
  /** The name of its top category. */
  grandParent: string;
}

/** What a page is opened with that lets the user choose a name. */
export interface NameRequest {
  callback(entry: FacilityNameEntry): void;
}
