/*
 * Builds the markup of the tip for one point: price and change, then open interest, then the rows
 * its kind adds. Each figure that is null is left out, and the time alone makes no tip.
 */
import { type TipCell, tipRows } from '@/components/charts/tip-markup';
import { formatTickPrice } from '@/shared-core/format/prices';
import { isChangeUp, type SeriesPoint } from './chart-points';
import { formatChangeValue, formatTimeSeriesNumber } from './series-formats';
import { DOWN, type SeriesKind, UP } from './series-kinds';

interface TipView {
  readonly hideOpenInterest: boolean;
  readonly priceDecimals: number | undefined;
}

/** What was known at the time under the pointer; nothing for a time without data. */
export function describeSeriesTip(
  point: SeriesPoint | undefined,
  kind: SeriesKind,
  { hideOpenInterest, priceDecimals }: TipView,
): string {
  if (!point) return '';
  const { time, price, change, openInterest } = point;
  const rows: [string, TipCell][] = [];
  if (price !== null) {
    // Price and change share the colour of the change, not that of the candle. A change that can't
    // be read as a number counts as down.
    const color = isChangeUp(change) ? UP : DOWN;
    rows.push(['价格', { text: formatTickPrice(price, priceDecimals), color }]);
    rows.push(['涨幅', { text: formatChangeValue(change), color }]);
  }
  if (!hideOpenInterest && openInterest !== null) {
    rows.push(['持仓量', { text: formatTimeSeriesNumber(openInterest), color: 'var(--series-interest)' }]);
  }
  const known = [...rows, ...kind.tipOf(point)];
  // Checked before the time is added, since the time would always give one row.
  if (known.length === 0) return '';
  return tipRows([
    ['时间', time],
    ...known.map(([label, cell]) => [label, { ...cell, isStrong: true }] as const),
  ]);
}
