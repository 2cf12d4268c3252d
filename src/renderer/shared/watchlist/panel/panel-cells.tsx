/*
 * Draws the name, preview and price cells of a panel row. All three are memoised, so a new quote
 * or preview need not redraw cells whose props are unchanged; that works only while callers pass
 * the same row and series objects again. Missing data shows as dashes rather than as zero.
 */
import { memo } from 'react';
import { Badge } from '@/components/Badge';
import { AutoResizeText } from '@/components/values/AutoResizeText';
import { NumberChangeIndicator } from '@/components/values/NumberChangeIndicator';
import { OverflowTooltip } from '@/components/values/OverflowTooltip';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import type { PreviewPoint } from '@/shared-core/series/preview-series';
import { ChangePercentBadge } from '../../../ground/figures/ChangePercentBadge';
import { LineSvg } from '../../../ground/figures/sparkline/LineSvg';
import { FrontMark } from '../MonthLabel';
import { formatListPrice, listPriceChange } from '../model/list-price';
import type { PanelRow } from './panel-rows';

export const PanelNameCell = memo(function PanelNameCell({ row }: { row: PanelRow }) {
  // A saved name can carry its month, as in 豆粕:2611. Just the part before the colon is shown,
  // because the line below takes the month from resolvedExpiration, which a front row has too.
  const { item, resolvedExpiration, watchMode, isOverseas, isExpired } = row;
  return (
    <OverflowTooltip content={item.name}>
      <AutoResizeText
        data-overflow-target
        maxFontSize={14}
        minFontSize={10}
        ellipsis={false}
        className="h-5 *:leading-5!"
      >
        {item.name.split(':', 1)[0]}
      </AutoResizeText>
      <span
        data-overflow-target
        className="flex items-center gap-1 text-2xs text-muted-foreground tabular-nums"
      >
        {formatYYMM(resolvedExpiration) || '--'}
        {watchMode === 'front' && <FrontMark />}
        {isOverseas && <Badge variant="outline">外</Badge>}
        {isExpired && <span className="text-destructive">无数据</span>}
      </span>
    </OverflowTooltip>
  );
});

type PreviewProps = {
  prices: readonly PreviewPoint[] | undefined;
  volatilities: readonly PreviewPoint[] | undefined;
  /**
   * Affects nothing but the colour of the line, through its sign.
   */
  change: number;
  isLoading: boolean;
};

export const PreviewCell = memo(function PreviewCell({
  prices,
  volatilities,
  change,
  isLoading,
}: PreviewProps) {
  // Covers both a missing and an empty series. Points already at hand stay visible while loading,
  // since the loading flag is looked at only here.
  if (!prices?.length) {
    // At Tailwind's default spacing the placeholder measures 84 by 28 pixels, the size of the
    // chart, so the row does not jump when the line arrives.
    return isLoading ? <span className="mx-auto block h-7 w-21 animate-pulse rounded-sm bg-muted" /> : '--';
  }
  return (
    <LineSvg
      data={prices}
      indicatorData={volatilities}
      width={84}
      height={28}
      strokeWidth={1.2}
      lineColor={getColorByNumberSign(change)}
      indicatorColor="var(--zent-iv)"
      className="mx-auto max-w-21"
    />
  );
});

type PriceProps = {
  /** Of the row and its month: what lies between two contracts is no rise. */
  id: string;
  /**
   * Anything not above zero, NaN included, is shown as dashes.
   */
  close: number;
  preClose: number;
  decimals: number | undefined;
};

/**
 * The id is also the React key of the indicator: a new month mounts a fresh one, with no earlier
 * price to compare against. With a constant key, going from 3501 in one month to 3600 in another
 * would be coloured as a rise.
 */
export const PanelPriceCell = memo(function PanelPriceCell({ id, close, preClose, decimals }: PriceProps) {
  return (
    <span className="flex flex-col items-end tabular-nums">
      <ChangePercentBadge value={listPriceChange(preClose, close)} />
      {close > 0 ? (
        <NumberChangeIndicator
          key={id}
          id={`watchlist-panel-price-${id}`}
          value={close}
          customFormatter={(value) => formatListPrice(value, decimals)}
        />
      ) : (
        '--'
      )}
    </span>
  );
});
