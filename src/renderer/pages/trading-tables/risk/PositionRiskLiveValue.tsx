import { memo, useMemo } from 'react';
import { useStore } from 'zustand';
import { cn } from '@/ui/cn';
import { useCtpMarketDataBatchValue } from '../../../shared/trading/quotes/quote-hooks';
import { type RiskField, readRiskFigure } from './live-risk';
import type { PositionRiskRow } from './risk-rows';
import type { GreeksStore } from './use-position-risk-greeks';
import { useRiskMarket } from './use-risk-market';

export function RiskNumber({ value }: { value: number | null }) {
  if (value === null) return <span className="text-muted-foreground">-</span>;
  const rounded = Number(value.toFixed(2));
  const look = rounded > 0 ? 'text-up' : rounded < 0 ? 'text-down' : 'text-muted-foreground';
  return (
    <span className={cn('tabular-nums', look)}>
      {rounded > 0 && '+'}
      {(rounded || 0).toFixed(2)}
    </span>
  );
}

interface Props {
  field: RiskField;
  greeks: GreeksStore;
  rows: readonly PositionRiskRow[];
}

/** A figure over one position or several. Only this text follows the market, and only what moves it. */
export const PositionRiskLiveValue = memo(function PositionRiskLiveValue({ field, greeks, rows }: Props) {
  const market = useRiskMarket(greeks);
  const ids = useMemo(() => {
    const isMoved = ({ context }: PositionRiskRow) =>
      field === 'positionProfit' || (field === 'delta' && !context.isOption);
    return rows.filter(isMoved).map(({ instrumentId }) => instrumentId);
  }, [field, rows]);
  const read = () => readRiskFigure(rows, field, market);
  useCtpMarketDataBatchValue(ids, read);
  return <RiskNumber value={useStore(greeks, read)} />;
});
