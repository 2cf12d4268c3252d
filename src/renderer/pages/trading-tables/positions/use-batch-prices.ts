import { useMemo } from 'react';
import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import { formatMarginAmount } from '../../../shared/order-tickets/figures/margin-preview';
import { useMarginPreview } from '../../../shared/order-tickets/figures/use-margin-preview';
import { useTicketUnderlyings } from '../../../shared/order-tickets/figures/use-ticket-underlyings';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import {
  useCtpMarketDataBatchValue,
  useCtpMarketDataDemand,
} from '../../../shared/trading/quotes/quote-hooks';
import type { BatchDraft, BatchRow } from './model/batch-draft';
import { priceBatchRows, uniqueUnresolvedInstrumentIds } from './model/batch-orders';
import { useBatchMarket } from './use-batch-market';

/** Which contracts of a batch have no price at the moment, and what margin its orders would take. */
export function useBatchPrices({ rows }: Pick<BatchDraft, 'rows'>, mode: PriceMode, ownerId: string) {
  const market = useBatchMarket();
  const instruments = useCtpTradingState((state) => state.instruments);
  const ids = useMemo(() => [...new Set(rows.map(({ instrumentId }) => instrumentId))], [rows]);
  const underlyings = useTicketUnderlyings({ legs: rows }, instruments);
  useCtpMarketDataDemand(ownerId, [...ids, ...underlyings.values()], ids.length > 0);

  // Prices move all the time; only which are missing is drawn.
  const missing = useCtpMarketDataBatchValue(ids, () =>
    uniqueUnresolvedInstrumentIds(rows, mode, market).join('\n'),
  );
  const opening = useMemo(() => {
    const unresolved = missing.split('\n');
    const priced = rows.filter((row) => row.needsMargin && !unresolved.includes(row.instrumentId));
    return priceBatchRows(priced, mode, market);
  }, [rows, mode, market, missing]);
  const { preview, loading } = useMarginPreview(opening, underlyings);

  const marginOf = (row: BatchRow): string => {
    if (!opening.some(({ legId }) => legId === row.id)) return '--';
    if (loading) return '计算中';
    const leg = preview?.legs.find(({ legId }) => legId === row.id);
    return leg?.available && leg.totalMargin !== 0 ? formatMarginAmount(leg.totalMargin) : '--';
  };
  return { unresolved: missing === '' ? [] : missing.split('\n'), marginOf };
}
