import { type ComponentProps, memo, useCallback, useMemo } from 'react';
import { hasLiveQuotes } from '@/ctp-trading/records/session-health';
import { cn } from '@/ui/cn';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { DEAD_FEED_LOOK, LiveQuote } from '../../../shared/trading/quotes/LiveQuote';
import {
  useCtpMarketDataBatchValue,
  useCtpMarketDataValue,
} from '../../../shared/trading/quotes/quote-hooks';
import { type LiveField, readRowFigure } from './model/live-figures';
import type { PositionGroupRow, PositionTableRow } from './model/position-groups';
import type { PositionRow } from './model/position-row';
import { useLiveMarket } from './use-live-market';

const signClass = (value: number) =>
  value > 0 ? 'text-up' : value < 0 ? 'text-down' : 'text-muted-foreground';

/** A figure as the rows and the totals write it. */
export function FigureText({ field, value }: { field: LiveField; value: number | null }) {
  if (value === null) return <span className="text-muted-foreground">-</span>;
  const isRatio = field === 'floatingRatio';
  const text = (isRatio ? value * 100 : value).toFixed(2).replace(/^-(0\.00)$/, '$1');
  return (
    <span className={cn('tabular-nums', field !== 'marketValue' && signClass(Number(text)))}>
      {text}
      {isRatio && '%'}
    </span>
  );
}

/** A sum over several contracts. */
export function TotalText(props: ComponentProps<typeof FigureText>) {
  const isLive = useCtpTradingState(hasLiveQuotes);
  return (
    <span className={cn(!isLive && DEAD_FEED_LOOK)} title={isLive ? undefined : '行情已断开'}>
      <FigureText {...props} />
    </span>
  );
}

interface Props<Row> {
  field: LiveField;
  row: Row;
}

/** What a position or a product is worth now. Only this cell follows the market, and only its own contracts. */
export const PositionRealtimeCell = memo(function PositionRealtimeCell({
  field,
  row,
}: Props<PositionTableRow>) {
  return row.kind === 'group' ? (
    <GroupFigure field={field} row={row} />
  ) : (
    <SingleFigure field={field} row={row} />
  );
});

function SingleFigure({ field, row }: Props<PositionRow>) {
  const market = useLiveMarket();
  const read = useCallback(() => readRowFigure(row, field, market), [row, field, market]);
  const value = useCtpMarketDataValue(row.instrumentId, true, read);
  return (
    <LiveQuote instrumentId={row.instrumentId}>
      <FigureText field={field} value={value} />
    </LiveQuote>
  );
}

function GroupFigure({ field, row }: Props<PositionGroupRow>) {
  const market = useLiveMarket();
  const ids = useMemo(() => row.subRows.map(({ instrumentId }) => instrumentId), [row]);
  const value = useCtpMarketDataBatchValue(ids, () => readRowFigure(row, field, market));
  return <TotalText field={field} value={value} />;
}
