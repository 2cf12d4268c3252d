/*
 * Draws the contents of the watchlist's table cells. Each cell is memoized and takes single fields
 * instead of the whole row, so a new row object with equal fields does not draw it again. The
 * cells for price and change subscribe to the quote of their contract themselves, with the row's
 * stored figures as fallback, so a tick can redraw them without the table. Both take on the look
 * of a dead feed while quotes are interrupted.
 */
import { memo } from 'react';
import { NumberChangeIndicator } from '@/components/values/NumberChangeIndicator';
import { OverflowTooltip } from '@/components/values/OverflowTooltip';
import { cn } from '@/ui/cn';
import { ChangePercentBadge } from '../../ground/figures/ChangePercentBadge';
import { SectorIcon } from '../../ground/icons/SectorIcon';
import { DEAD_FEED_LOOK } from '../../shared/trading/quotes/LiveQuote';
import { useAreQuotesInterrupted, useCtpInstrumentQuote } from '../../shared/trading/quotes/quote-hooks';
import { FrontMark } from '../../shared/watchlist/MonthLabel';
import { formatListPrice } from '../../shared/watchlist/model/list-price';
import type { WatchlistRow } from '../../shared/watchlist/model/watchlist-row';
import { PositionIndicator } from '../../shared/watchlist/PositionIndicator';

type NameCellProps = Pick<
  WatchlistRow,
  'expiration' | 'isExpired' | 'positionSummary' | 'productAlias' | 'sector' | 'watchMode'
>;

/**
 * Fits itself to the column's width through container queries: below 4.75rem the sector icon goes,
 * and at the narrowest the position mark goes too, so the name and expiration keep the room.
 */
export const NameCell = memo(function NameCell(props: NameCellProps) {
  const { expiration, isExpired, positionSummary, productAlias, sector, watchMode } = props;
  return (
    <span className="@container flex items-center gap-1.5 py-1">
      {/* Where there is no room for both, the name can be read without its picture. */}
      <SectorIcon sector={sector} size={16} alt="" className="hidden @min-[4.75rem]:block" />
      <span className="min-w-0 flex-1">
        <OverflowTooltip content={productAlias}>
          <span data-overflow-target className="block truncate leading-4">
            {productAlias}
          </span>
        </OverflowTooltip>
        <span className="-mr-1 flex items-center gap-0.5 overflow-hidden @min-[4.75rem]:gap-1 text-2xs leading-4 whitespace-nowrap text-muted-foreground tabular-nums">
          {expiration}
          {watchMode === 'front' && <FrontMark />}
          {isExpired && <span className="text-destructive">已过期</span>}
          {positionSummary && (
            <span className="flex @max-[3.3rem]:hidden">
              <PositionIndicator summary={positionSummary} />
            </span>
          )}
        </span>
      </span>
    </span>
  );
});

type ChangeCellProps = { instrumentId: string; preClose: number; fallbackPrice: number };

export const ChangePercentCell = memo(function ChangePercentCell(props: ChangeCellProps) {
  const { instrumentId, preClose, fallbackPrice } = props;
  // The previous close goes in along with the price, since a change in percent needs both.
  const quote = useCtpInstrumentQuote(instrumentId, { price: fallbackPrice, preClose });
  const isDead = useAreQuotesInterrupted();
  // Without a known change the badge gets NaN, not 0, which would read as a price that has not
  // moved.
  return (
    <span className={isDead ? DEAD_FEED_LOOK : undefined}>
      <ChangePercentBadge value={quote.hasChangePercent ? quote.changePercent : Number.NaN} />
    </span>
  );
});

type PriceCellProps = { id: number; instrumentId: string; fallbackPrice: number; decimals?: number };

/**
 * Shows the live price with its direction. The row id and the contract together form the identity
 * of the indicator: when row 7 turns from SR607 to SR609 the key changes, React mounts a new
 * indicator, and no earlier value is left to compare with.
 */
export const PriceCell = memo(function PriceCell({
  id,
  instrumentId,
  fallbackPrice,
  decimals,
}: PriceCellProps) {
  const { price } = useCtpInstrumentQuote(instrumentId, { price: fallbackPrice });
  const isDead = useAreQuotesInterrupted();
  // Written as a negation so that NaN is caught as well as zero and negative prices; price <= 0
  // would let NaN through. It has to stay below both hooks, which must run in every render.
  if (!(price > 0)) return '--';
  // Turned to another month the row starts afresh: what lies between two contracts is no rise.
  const indicatorId = `watchlist-price-${id}:${instrumentId}`;
  return (
    // Without room for the arrow the colour of the digits tells the direction.
    <span className="@container block @max-[3.3rem]:*:*:data-arrow:hidden">
      <NumberChangeIndicator
        key={indicatorId}
        id={indicatorId}
        value={price}
        customFormatter={(value) => formatListPrice(value, decimals)}
        showChangeIndicator
        className={cn('tabular-nums', isDead && DEAD_FEED_LOOK)}
      />
    </span>
  );
});

export const PreCloseCell = memo(function PreCloseCell(props: { value: number; decimals?: number }) {
  return <span className="tabular-nums">{formatListPrice(props.value, props.decimals)}</span>;
});

/**
 * An empty value means that the contract is not known yet or was not found; the status tells
 * which.
 */
type ResolvedTextProps = Pick<WatchlistRow, 'instrumentResolveStatus'> & {
  value: string;
  className?: string;
};

/**
 * Shows the value cut to the column's width, with the full text as its title. An empty value gets
 * no title and is replaced by a muted word for its state.
 */
export const ResolvedTextCell = memo(function ResolvedTextCell(props: ResolvedTextProps) {
  const { value, instrumentResolveStatus, className } = props;
  // Only 'missing' is final; every other status reads as still loading. This word is used only
  // when the value is empty.
  const stand = instrumentResolveStatus === 'missing' ? '未匹配' : '加载中';
  return (
    <span
      title={value || undefined}
      className={cn('inline-block truncate align-middle', !value && 'text-muted-foreground', className)}
    >
      {value || stand}
    </span>
  );
});
