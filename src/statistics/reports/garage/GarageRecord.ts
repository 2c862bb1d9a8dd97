import type { GarageProps } from '@/api/plan';
import type { Id } from '@/core/types';

/** The server has none before the first is filled in. */
export type GarageRecord = { [Field in keyof GarageProps]?: GarageProps[Field] | null } & { id?: Id };
