import { TriangleAlertIcon } from 'lucide-react';
import { useEffect, useReducer } from 'react';
import { useStore } from 'zustand';
import { useCtpMarketDataBatchValue } from '../../../shared/trading/quotes/quote-hooks';
import { areGreeksComplete } from './cash-greeks';
import { readCashGreeks } from './live-risk';
import type { PositionRiskRow } from './risk-rows';
import type { GreeksStore } from './use-position-risk-greeks';
import { useRiskMarket } from './use-risk-market';

export const STALE_AFTER_MS = 30_000;

/** Turns by itself when the stream falls silent. */
export function usePositionRiskGreeksStatus(greeks: GreeksStore): { hasData: boolean; isStale: boolean } {
  const hasData = useStore(greeks, ({ byInstrumentId }) => byInstrumentId.size > 0);
  const updatedAt = useStore(greeks, ({ lastUpdatedAt }) => lastUpdatedAt);
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    if (updatedAt === null) return;
    const timer = setTimeout(redraw, Math.max(0, updatedAt + STALE_AFTER_MS + 1 - Date.now()));
    return () => clearTimeout(timer);
  }, [updatedAt]);
  return { hasData, isStale: updatedAt !== null && Date.now() - updatedAt > STALE_AFTER_MS };
}

interface Props {
  greeks: GreeksStore;
  rows: readonly PositionRiskRow[];
  subscriptionCount: number;
}

/** What the figures above it lack. */
export function PositionRiskStatus({ greeks, rows, subscriptionCount }: Props) {
  const { hasData, isStale } = usePositionRiskGreeksStatus(greeks);
  const market = useRiskMarket(greeks);
  const readComplete = () => rows.every((row) => areGreeksComplete(readCashGreeks(row, market)));
  const futures = rows.filter(({ context }) => !context.isOption).map(({ instrumentId }) => instrumentId);
  useCtpMarketDataBatchValue(futures, readComplete);
  const isComplete = useStore(greeks, readComplete);

  const isSubscribed = subscriptionCount > 0;
  const text =
    isSubscribed && !hasData
      ? '等待 Greeks 数据'
      : !isComplete
        ? 'Greeks 数据不完整'
        : isSubscribed && isStale
          ? 'Greeks 暂未更新'
          : '';
  if (!text) return null;
  return (
    <span title={text} className="inline-flex min-w-0 items-center gap-1 text-warning">
      <TriangleAlertIcon aria-hidden="true" className="size-3 shrink-0" />
      <span className="truncate">{text}</span>
    </span>
  );
}
