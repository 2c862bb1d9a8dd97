/** Two days, of which each can be missing. */
export interface Period {
  start?: number;
  end?: number;
}

export interface FilterItem {
  name: string;
  value?: string | number;
  /** Where one choice stands for two values of the server. */
  value2?: string | number;
  hide?: boolean;
  selected?: boolean;
  /** The user fills in two days in place of a choice. */
  period?: Period;
}

export interface FilterGroup {
  name: string;
  hide?: boolean;
  items: FilterItem[];
}

export interface FilterInfo {
  hasChange?: boolean;
  groups?: FilterGroup[];
}

/** Nothing chosen, and no days filled in. */
export const resetGroup = (group: FilterGroup): FilterGroup => ({
  ...group,
  items: group.items.map(item => ({ ...item, selected: false, ...(item.period && { period: {} }) })),
});

/** For filters in which every choice stands for itself. */
export const flipItem = (group: FilterGroup, item: FilterItem): FilterGroup => ({
  ...group,
  items: group.items.map(known => (known === item ? { ...item, selected: !item.selected } : known)),
});
