import type { SupplyStock } from '@/api/antiepidemic';

/** What came in altogether, what was issued of it, and what is left. */
export const sumUp = ({ inventory, consume }: SupplyStock) => ({
  total: inventory - consume,
  issued: Math.abs(consume),
  left: inventory,
});
