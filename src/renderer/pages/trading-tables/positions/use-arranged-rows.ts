import { useMemo } from 'react';
import type { DataTableSorting } from '@/components/data-table/table-model';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { useSteadyOrder } from '../../../ground/window/use-steady-order';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { useCtpMarketDataBatchValue } from '../../../shared/trading/quotes/quote-hooks';
import { selectEquity } from './CapitalRatioCell';
import { arrangeRows } from './model/arrange-rows';
import { isLiveField } from './model/live-figures';
import { getPositionTableRowId, type PositionTableRow, positionsIn } from './model/position-groups';
import { getPositionRowId, type PositionRow } from './model/position-row';
import { useLiveMarket } from './use-live-market';

const NO_INSTRUMENTS: readonly string[] = [];
const hasEquity = (state: TradingState) => selectEquity(state) > 0;

const stampOf = (rows: readonly PositionTableRow[]) =>
  rows.flatMap((row) => positionsIn(row).map(getPositionRowId)).join();

/** The table's rows in their order. Where that follows the market, only another order draws the table anew. */
export function useArrangedRows(
  positions: readonly PositionRow[],
  isGrouped: boolean,
  sorting: DataTableSorting,
): readonly PositionTableRow[] {
  const market = useLiveMarket();
  const isFunded = useCtpTradingState(hasEquity);
  const arrange = () => arrangeRows(positions, { isGrouped, sorting, hasEquity: isFunded }, market);
  const isLive = isLiveField(sorting[0]?.id);
  const ids = useMemo(
    () => (isLive ? positions.map(({ instrumentId }) => instrumentId) : NO_INSTRUMENTS),
    [isLive, positions],
  );
  const stamp = useCtpMarketDataBatchValue(ids, () => (isLive ? stampOf(arrange()) : ''));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the stamp tells when the market has changed the order
  const rows = useMemo(arrange, [positions, isGrouped, sorting, isFunded, market, stamp]);
  return useSteadyOrder(rows, getPositionTableRowId);
}
