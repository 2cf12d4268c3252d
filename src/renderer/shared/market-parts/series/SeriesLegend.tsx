/*
 * Builds the legend entries of a series chart and draws them as toggle buttons. The entries are
 * chosen from the points, the kind and the view settings, and their keys are the series names that
 * describeSeriesChart filters by, so a key must be the same in both places. The component keeps no
 * state: a click hands the key to onToggle, and the hiddenSeries set passed in decides which
 * buttons are faded and unpressed.
 */
import type { ReactNode } from 'react';
import { cn } from '@/ui/cn';
import type { SeriesPoint } from './chart-points';
import { hasCandles, type PriceShape } from './series-description';
import { type SeriesKind, showsVolatility } from './series-kinds';

export interface LegendItem {
  readonly key: string;
  readonly label: string;
  readonly color: string;
  readonly swatch: 'line' | 'bar' | 'candles';
}

export function legendItemsOf(
  points: readonly SeriesPoint[],
  kind: SeriesKind,
  hideOpenInterest: boolean,
  priceShape: PriceShape,
): LegendItem[] {
  const line = (key: string, label: string, color: string): LegendItem => ({
    key,
    label,
    color,
    swatch: 'line',
  });
  // A zero counts as a figure here. The bar entries are left out only when every lot of every
  // point is null.
  const hasLots = points.some(({ lots }) => lots.some((value) => value !== null));
  return [
    {
      ...line('price', kind.priceLabel, 'var(--series-price)'),
      ...(hasCandles(points, priceShape) && { swatch: 'candles' }),
    },
    ...(showsVolatility(points, kind) ? [line('iv', kind.volatilityLabel, 'var(--series-volatility)')] : []),
    ...(hideOpenInterest ? [] : [line('openInterest', '持仓量', 'var(--series-interest)')]),
    ...(hasLots ? kind.bars.map((bar): LegendItem => ({ ...bar, swatch: 'bar' })) : []),
  ];
}

interface Props {
  items: readonly LegendItem[];
  hiddenSeries: ReadonlySet<string>;
  onToggle: (key: string) => void;
  headerLeft?: ReactNode;
}

/** Each name shows its series or hides it. */
export const SeriesLegend = ({ items, hiddenSeries, onToggle, headerLeft }: Props) => (
  <div className={cn('flex flex-wrap items-center gap-x-3 gap-y-1', !headerLeft && 'justify-center')}>
    {headerLeft}
    {items.map(({ key, label, color, swatch }) => (
      <button
        key={key}
        type="button"
        aria-pressed={!hiddenSeries.has(key)}
        onClick={() => onToggle(key)}
        className={cn(
          'flex items-center gap-1.5 text-xs text-muted-foreground hover:text-foreground',
          hiddenSeries.has(key) && 'opacity-35',
        )}
      >
        <Swatch shape={swatch} color={color} />
        {label}
      </button>
    ))}
  </div>
);

/**
 * Bars and lines take the colour of their item; candles ignore it and show one rising and one
 * falling body.
 */
function Swatch({ shape, color }: { shape: LegendItem['swatch']; color: string }) {
  if (shape === 'bar') return <span className="h-3 w-6 rounded-[3px]" style={{ background: color }} />;
  if (shape === 'candles') {
    return (
      <span className="flex h-3 w-6 items-center justify-center gap-1">
        <span className="h-2 w-1.5 bg-up" />
        <span className="h-3 w-1.5 bg-down" />
      </span>
    );
  }
  // Both spans share one grid cell, so the ring sits on the middle of the line, and its filled
  // ground hides the line inside it.
  return (
    <span className="grid h-3 w-6 place-items-center" style={{ color }}>
      <span className="col-start-1 row-start-1 h-0.5 w-full bg-current" />
      <span className="col-start-1 row-start-1 size-2.5 rounded-full border-2 border-current bg-popover" />
    </span>
  );
}
