/*
 * Offers ready-made filters, each holding either a span of days to expiry or one field with a
 * range.
 */
import type { FlowRangeValue } from '@/http/flow/flow-contract';
import type { DteRange } from './flow-filters';

export interface QuickFilter {
  label: string;
  dte?: DteRange;
  field?: string;
  value?: FlowRangeValue;
}

/**
 * The empty max leaves the upper end open: atLeast('20') has no ceiling.
 */
const atLeast = (value: string): FlowRangeValue => ({ min: value, max: '' });

export const QUICK_FILTERS: readonly QuickFilter[] = [
  { label: '30天内到期', dte: [0, 30] },
  { label: '成交额≥500万', field: 'volume_value', value: atLeast('5000000') },
  { label: '增仓率≥20%', field: 'oiChangePct', value: atLeast('20') },
  { label: '虚值≥10%', field: 'otmPct', value: atLeast('10') },
];
