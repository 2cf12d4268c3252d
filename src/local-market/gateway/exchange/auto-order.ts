import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import type { OrderTerms } from './order';

export const AUTO_MODES = ['AUTO_TODAY_FIRST', 'AUTO_YESTERDAY_FIRST'] as const;
export type AutoMode = (typeof AUTO_MODES)[number];

export interface AutoChild {
  readonly clientOrderId: string;
  readonly offset: Offset;
  readonly volume: number;
}

/** An order that closes what can be closed and opens the rest. */
export interface AutoOrder {
  readonly parentId: string;
  readonly terms: OrderTerms;
  readonly mode: AutoMode;
  readonly children: readonly AutoChild[];
}
