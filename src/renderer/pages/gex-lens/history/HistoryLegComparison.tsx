import type { GexHistorySnapshot } from '@/http/gamma/gamma-contract';
import { formatBnSignedOrDash } from '../records/gex-values';
import { absExtent, historyStrikeLeg, strikesByPrice } from './history-records';
import { SignedBar } from './SignedBar';
import { useWidth } from './use-width';

const profileSeries = [
  { label: 'A Call', pick: 'a', leg: 'call', color: 'var(--zent-red)' },
  { label: 'A Put', pick: 'a', leg: 'put', color: 'var(--zent-green)' },
  { label: 'B Call', pick: 'b', leg: 'call', color: 'var(--zent-red)' },
  { label: 'B Put', pick: 'b', leg: 'put', color: 'var(--zent-green)' },
] as const;

const [TOP, BOTTOM] = [24, 24];
const [LEFT, FIGURES, RIGHT] = [66, 64, 16];

interface Props {
  a: GexHistorySnapshot | undefined;
  b: GexHistorySnapshot | undefined;
  strikes: readonly number[];
  /** The strike that changed most. */
  highlighted: number | undefined;
}

/** Calls and puts of two days, strike by strike: also those of strikes that are not complete. */
export function HistoryLegComparison({ a, b, strikes, highlighted }: Props) {
  const [box, width] = useWidth();
  const days = { a, b };
  const records = { a: strikesByPrice(a), b: strikesByPrice(b) };
  const rows = strikes.map((k) => ({
    k,
    legs: profileSeries.map((series) => ({
      ...series,
      value: historyStrikeLeg(records[series.pick].get(k), series.leg),
    })),
  }));
  const extent = absExtent(rows.flatMap(({ legs }) => legs.map(({ value }) => value)));
  const height = Math.max(280, 60 * rows.length + TOP + BOTTOM);
  const rowHeight = (height - TOP - BOTTOM) / Math.max(1, rows.length);
  const plotWidth = Math.max(60, width - LEFT - 2 * FIGURES - RIGHT);
  const xOf = (value: number) => LEFT + FIGURES + ((value + extent) / (2 * extent)) * plotWidth;
  return (
    <div ref={box}>
      <svg
        role="img"
        aria-label="所选两日各行权价的Call与Put敞口"
        width={width}
        height={height}
        className="fill-muted-foreground text-xs tabular-nums"
      >
        <text y={14}>行权价</text>
        <text x={xOf(0)} y={14} textAnchor="middle">
          十亿元/标的变动1%
        </text>
        <path d={`M${xOf(0)} ${TOP}V${height - BOTTOM}`} stroke="var(--border)" />
        {rows.map(({ k, legs }, index) => {
          const y = TOP + (rows.length - index - 0.5) * rowHeight;
          const isMost = k === highlighted;
          return (
            <g key={k}>
              {isMost && (
                <path
                  d={`M${LEFT} ${y}H${width - RIGHT}`}
                  stroke="var(--zent-yellow-amber)"
                  strokeDasharray="3 3"
                  opacity={0.25}
                />
              )}
              <text
                x={LEFT - 8}
                y={y + 4}
                textAnchor="end"
                {...(isMost && { fill: 'var(--zent-yellow-amber)', fontWeight: 600 })}
              >
                {k}
              </text>
              {legs.map(({ label, pick, color, value }, slot) => (
                <SignedBar
                  key={label}
                  value={value}
                  xOf={xOf}
                  top={y + (slot - 2) * 0.2 * rowHeight}
                  height={0.14 * rowHeight}
                  color={color}
                  isFilled={pick === 'b'}
                  tip={`${label} ${days[pick]?.date ?? '未选择'} · ${k}: ${value === null ? '缺失或不完整' : formatBnSignedOrDash(value)} · 十亿元/标的变动1%`}
                />
              ))}
            </g>
          );
        })}
      </svg>
    </div>
  );
}
