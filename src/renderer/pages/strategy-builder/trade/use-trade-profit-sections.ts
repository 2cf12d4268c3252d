import { useMemo } from 'react';
import type { TradeRecord } from '@/http/trades/trades-contract';
import { resolveTimeRangePresetByDays } from '@/shared-core/calendar/query-windows';
import { getSessionOpenTime } from '@/shared-core/calendar/session-open';
import { DAY_MS, formatTime, instantOf } from '@/shared-core/clock';
import { usePortfolioProfitSections } from '../profit/use-portfolio-profit-sections';

/** What a trade has made from its first session to its end, or to the moment at which this is first shown. */
export function useTradeProfitSections(trade: TradeRecord, enabled = true) {
  const { created, closedAt } = trade;
  const sessionRange = useMemo(() => {
    const endTime = closedAt ?? formatTime(Date.now());
    return { startTime: getSessionOpenTime(created ?? endTime), endTime };
  }, [created, closedAt]);
  const trades = useMemo(() => [trade], [trade]);
  const days = Math.trunc((instantOf(sessionRange.endTime) - instantOf(sessionRange.startTime)) / DAY_MS);
  return {
    sections: usePortfolioProfitSections({ trades, sessionRange }, enabled),
    displayTimeRange: resolveTimeRangePresetByDays(days),
  };
}
