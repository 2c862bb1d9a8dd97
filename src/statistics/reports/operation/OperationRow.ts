interface Areas {
  plannedArea: number;
  completedArea: number;
}

/** The figures of all buildings in one state; the server has done the sums. */
export interface OperationRow extends Areas {
  projectState: string;
  completedRatio: number;
  data?: (Areas & { buildingName: string })[];
}
