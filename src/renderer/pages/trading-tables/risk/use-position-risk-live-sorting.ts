import { useMemo } from 'react';
import { useStore } from 'zustand';
import type { DataTableSorting } from '@/components/data-table/table-model';
import { useCtpMarketDataBatchValue } from '../../../shared/trading/quotes/quote-hooks';
import { arrangeRiskRows } from './arrange-risk';
import { isRiskField } from './live-risk';
import { getRiskRowId, type PositionRiskRow, type RiskTableRow, riskPositionsIn } from './risk-rows';
import type { GreeksStore } from './use-position-risk-greeks';
import { useRiskMarket } from './use-risk-market';

const NO_INSTRUMENTS: readonly string[] = [];

const orderToken = (rows: readonly RiskTableRow[]) => rows.flatMap(riskPositionsIn).map(getRiskRowId).join();

/** The table's rows. Where their order follows the market, only another order draws the table anew. */
export function usePositionRiskLiveSorting(
  positions: readonly PositionRiskRow[],
  isGrouped: boolean,
  sorting: DataTableSorting,
  greeks: GreeksStore,
): readonly RiskTableRow[] {
  const market = useRiskMarket(greeks);
  const isLive = isRiskField(sorting[0]?.id);
  const arrange = () => arrangeRiskRows(positions, isGrouped, sorting, market);
  const readToken = () => (isLive ? orderToken(arrange()) : '');
  const ids = useMemo(
    () => (isLive ? positions.map(({ instrumentId }) => instrumentId) : NO_INSTRUMENTS),
    [isLive, positions],
  );
  useCtpMarketDataBatchValue(ids, readToken);
  const token = useStore(greeks, readToken);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the token tells when the market has changed the order
  return useMemo(arrange, [positions, isGrouped, sorting, market, token]);
}
