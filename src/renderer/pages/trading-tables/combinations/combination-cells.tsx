import { memo } from 'react';
import { PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import { hasLiveQuotes } from '@/ctp-trading/records/session-health';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { cn } from '@/ui/cn';
import { listedCombinationLegs } from '../../../shared/trading/instruments/combination-legs';
import { useCombinationDisplayQuote } from '../../../shared/trading/instruments/use-combination-display-quote';
import type { CombinationDisplayRow } from '../../../shared/trading/positions/combination-positions';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { AmountCell } from '../shared/AmountCell';
import { PriceCell } from '../shared/PriceCell';
import { type openAverageOf, profitOf } from './combination-row';

/** The last price of a combination, or what its legs make of it; undefined while there is none. */
function useCombinationPositionLast(instrumentId: string): number | undefined {
  const instruments = useCtpTradingState((state) => state.instruments);
  const legs = listedCombinationLegs(instrumentId, indexInstruments(instruments));
  const quote = useCombinationDisplayQuote(
    instrumentId,
    legs,
    PRODUCT_CLASS.combination,
    instrumentId !== '',
  );
  return quote?.lastPrice;
}

export const ComboLastPrice = memo(function ComboLastPrice({ instrumentId }: { instrumentId: string }) {
  const price = useCombinationPositionLast(instrumentId);
  const isLive = useCtpTradingState(hasLiveQuotes);
  return (
    <PriceCell instrumentId={instrumentId} price={price} className={cn(!isLive && 'opacity-45 grayscale')} />
  );
});

export const ComboPnlCell = memo(function ComboPnlCell({ row }: { row: CombinationDisplayRow }) {
  const last = useCombinationPositionLast(row.instrumentId);
  const instruments = useCtpTradingState((state) => state.instruments);
  const profit = profitOf(row, last, indexInstruments(instruments));
  return profit !== null && <AmountCell value={profit} signed />;
});

interface AverageProps {
  row: CombinationDisplayRow;
  read: typeof openAverageOf;
}

export const ComboAverage = memo(function ComboAverage({ row, read }: AverageProps) {
  const instruments = useCtpTradingState((state) => state.instruments);
  const average = read(row, indexInstruments(instruments));
  if (!average || average.raw === null) return average?.text;
  return <PriceCell instrumentId={row.instrumentId} price={average.raw} />;
});
