import type { ReactNode } from 'react';
import {
  GREEK_DISPLAY_ORDER,
  GREEK_LABELS,
  GREEK_OUTPUT_COLORS,
  GREEK_OUTPUT_TYPE_MAP,
  GREEK_SYMBOLS,
} from '@/strategy-core/display/greek-tables';
import {
  getMetricDisplay,
  getNormalMetricColor,
  NORMAL_METRIC_KEYS,
  type StrategyMetrics,
} from '@/strategy-core/display/strategy-metrics';
import { cn } from '@/ui/cn';
import { SHARE_CARD_GLASS } from '../../../shared/market-parts/share/ShareCard';

interface MetricTile {
  key: string;
  label: ReactNode;
  value: string;
  color?: string;
}

/** What nobody can tell is neither good nor bad. */
const colorOf = (value: string, color: string | undefined) => (/\d|无限/.test(value) ? color : undefined);

const normalTiles = (metrics: Partial<StrategyMetrics>): MetricTile[] =>
  NORMAL_METRIC_KEYS.flatMap((key) => {
    const text = metrics[key];
    if (!text) return [];
    const { label, displayValue } = getMetricDisplay(key, text);
    return [{ key, label, value: displayValue, color: colorOf(displayValue, getNormalMetricColor(key)) }];
  });

const greekTiles = (metrics: Partial<StrategyMetrics>): MetricTile[] =>
  GREEK_DISPLAY_ORDER.flatMap((key) => {
    const value = metrics[key];
    if (!value) return [];
    const label = (
      <>
        <b style={{ color: GREEK_OUTPUT_COLORS[GREEK_OUTPUT_TYPE_MAP[key]] }}>{GREEK_SYMBOLS[key]}</b>{' '}
        {GREEK_LABELS[key]}
      </>
    );
    const color = value.startsWith('-') ? 'var(--zent-green)' : 'var(--zent-red)';
    return [{ key, label, value, color: colorOf(value, color) }];
  });

/** What the strategy costs, can win and lose, and how it moves with the market. */
export function ShareMetrics({ metrics }: { metrics: Partial<StrategyMetrics> }) {
  const rows = [normalTiles(metrics), greekTiles(metrics)].filter((tiles) => tiles.length > 0);
  if (rows.length === 0) return null;
  return (
    <section className={cn(SHARE_CARD_GLASS, 'divide-y divide-border rounded-md px-1')}>
      {rows.map((tiles) => (
        <div key={tiles[0]?.key} className="flex py-1.5">
          {tiles.map(({ key, label, value, color }) => (
            // Several break-evens take a second line: a figure is never cut.
            <div key={key} className="min-w-0 flex-1 px-0.5 text-center">
              <p className="truncate text-2xs text-muted-foreground">{label}</p>
              <p className="font-mono text-2xs font-bold" style={{ color }}>
                {value}
              </p>
            </div>
          ))}
        </div>
      ))}
    </section>
  );
}
