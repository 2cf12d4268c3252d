import type { RankingCondition } from '@/http/flow/flow-contract';
import { type FlowFilters, isDteRangeFull } from './flow-filters';
import { FIELD_CONFIG_BY_FIELD } from './option-fields';

interface Chosen extends Partial<FlowFilters> {
  sector?: string;
  exchange?: string;
}

/** A minus is on its way to a number, and would be met by nothing. */
const asBound = (text: string) => (Number.isFinite(Number(text)) ? text : '');

/** What an option must meet to be ranked. */
export function buildRankingConditions({ sector, exchange, dteRange, filterValues = {} }: Chosen) {
  const conditions: RankingCondition[] = [];
  if (sector) conditions.push({ field: 'sector', value: sector });
  if (exchange) conditions.push({ field: 'exchange', value: exchange });
  if (dteRange && !isDteRangeFull(dteRange)) conditions.push({ field: 'dte', value: dteRange });
  for (const [field, { min, max }] of Object.entries(filterValues)) {
    const type = FIELD_CONFIG_BY_FIELD.get(field)?.type ?? 'range';
    const value = type === 'range' ? [asBound(min), asBound(max)] : min;
    if (typeof value === 'string' ? value !== '' : value.some(Boolean)) conditions.push({ field, value });
  }
  return conditions;
}
