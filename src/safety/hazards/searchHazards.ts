import type { LurkingPerilItem } from '@/api/safety';

/** In their code, name or type, and in the catalogue's order. */
export const searchHazards = (hazards: LurkingPerilItem[], keyword: string): LurkingPerilItem[] =>
  hazards.filter(({ code, name, type }) => [code, name, type].some(text => text?.includes(keyword)));
