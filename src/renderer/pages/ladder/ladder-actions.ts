import type { ConditionalOrderSide } from '@/ctp-trading/records/conditional-order';
import { clamp } from '@/shared-core/format/numbers';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { ROW_HEIGHT } from './ladder-layout';
import type { LadderRow } from './ladder-rows';

/** What a click on a row asks for: an order at its price, or a stop that watches for it. */
export type LadderAction = 'LIMIT_BUY' | 'LIMIT_SELL' | ConditionalOrderSide;

export const LADDER_ACTIONS: Readonly<Record<LadderAction, { label: string; side: OrderSide }>> = {
  LIMIT_BUY: { label: '买入限价', side: 'buy' },
  BUY_STP: { label: '突破条件买入', side: 'buy' },
  LIMIT_SELL: { label: '卖出限价', side: 'sell' },
  SELL_STP: { label: '跌破条件卖出', side: 'sell' },
};

export interface LadderHit {
  readonly row: LadderRow;
  readonly action: LadderAction;
}

/** Of the row at that height of the view. */
export const rowIndexAt = (y: number, scroll: number): number => Math.floor((y + scroll) / ROW_HEIGHT);

/** The order that lies at a point of the view: buys left of the prices, sells right of them. */
export function hitFromRows(
  rows: readonly LadderRow[],
  y: number,
  scroll: number,
  x: number,
  middle: number,
): LadderHit | undefined {
  const row = rows[clamp(rowIndexAt(y, scroll), 0, rows.length - 1)];
  if (!row) return undefined;
  const isLeft = x < middle;
  if (row.canSellLimit) return { row, action: isLeft ? 'BUY_STP' : 'LIMIT_SELL' };
  if (row.canBuyLimit) return { row, action: isLeft ? 'LIMIT_BUY' : 'SELL_STP' };
  return undefined;
}
