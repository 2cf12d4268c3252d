import { type ReactNode, useMemo, useState } from 'react';
import { type TipCell, tipRows, tipTitle } from '@/components/charts/tip-markup';
import { usePrefersReducedMotion } from '@/components/decorative/use-prefers-reduced-motion';
import type { TimeRange } from '@/shared-core/calendar/query-windows';
import { formatTime, instantOf } from '@/shared-core/clock';
import type { Currency } from '@/shared-core/format/currency';
import { formatCurrencyAmount, isFiniteNumber } from '@/shared-core/format/numbers';
import { cn } from '@/ui/cn';
import { SyncedChart } from '../../../shared/market-parts/series/SyncedChart';
import { curveOf, describeTimeChart, endMarkOf } from './describe-time-chart';
import { PROFIT_COMPONENT_SPECS } from './profit-components';
import type { ProfitChartPoint } from './profit-sections';
import { colorOfSide, signedAreaStyles } from './signed-area';

interface Props {
  chartData: readonly ProfitChartPoint[];
  currency: Currency;
  selectedTimeRange: TimeRange;
  syncId: string;
  headerLeft?: ReactNode;
}

interface Shown {
  total: boolean;
  components: boolean;
}

/** The profit over time, on request with what it comes from. */
export function ProfitAttributionAreaChart({ chartData, currency, selectedTimeRange, ...props }: Props) {
  const [shown, setShown] = useState<Shown>({ total: true, components: false });
  const isStill = usePrefersReducedMotion();
  const options = useMemo(
    () => describeProfitChart(chartData, currency, selectedTimeRange, shown, isStill),
    [chartData, currency, selectedTimeRange, shown, isStill],
  );
  return (
    <div className="flex size-full min-h-0 flex-col gap-1">
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
        {props.headerLeft}
        <SeriesToggle
          label="合计"
          colors={['var(--foreground)']}
          isOn={shown.total}
          onClick={() => setShown({ ...shown, total: !shown.total })}
        />
        <SeriesToggle
          label="分类盈亏"
          colors={PROFIT_COMPONENT_SPECS.map(({ color }) => color)}
          isOn={shown.components}
          onClick={() => setShown({ ...shown, components: !shown.components })}
        />
      </div>
      <SyncedChart options={options} syncGroupId={props.syncId} />
    </div>
  );
}

interface ToggleProps {
  label: string;
  colors: readonly string[];
  isOn: boolean;
  onClick: () => void;
}

const SeriesToggle = ({ label, colors, isOn, onClick }: ToggleProps) => (
  <button
    type="button"
    aria-pressed={isOn}
    onClick={onClick}
    className={cn(
      'flex items-center gap-1.5 text-xs text-muted-foreground hover:text-foreground',
      !isOn && 'opacity-40',
    )}
  >
    <span className="flex gap-0.5" aria-hidden="true">
      {colors.map((color) => (
        <span key={color} className="h-0.5 w-2.5" style={{ background: color }} />
      ))}
    </span>
    {label}
  </button>
);

function describeProfitChart(
  points: readonly ProfitChartPoint[],
  currency: Currency,
  timeRange: TimeRange,
  { total, components }: Shown,
  isStill: boolean,
) {
  const totals = points.map(({ totalProfit }) => totalProfit);
  const end = totals.findLastIndex(isFiniteNumber);
  const last = totals[end] ?? 0;
  const moneyRow = (label: string, value: number | null | undefined, color: string): TipCell[] => [
    { text: label, color },
    { text: isFiniteNumber(value) ? formatCurrencyAmount(value, 2, currency) : '--', color },
  ];
  const rowsOf = (point: ProfitChartPoint) => [
    ...(total ? [moneyRow('合计', point.totalProfit, colorOfSide((point.totalProfit ?? 0) >= 0))] : []),
    ...(components
      ? PROFIT_COMPONENT_SPECS.map(({ key, label, color }) => moneyRow(label, point[key], color))
      : []),
  ];
  return {
    animation: !isStill,
    ...describeTimeChart({
      times: points.map(({ time }) => time),
      currency,
      timeRange,
      base: { value: 0 },
      series: [
        ...(total ? [curveOf(totals, signedAreaStyles(totals, 0, true), 800)] : []),
        ...(total && end >= 0 ? [endMarkOf(end, last, colorOfSide(last >= 0), isStill)] : []),
        ...(components
          ? PROFIT_COMPONENT_SPECS.map(({ key, color }) => {
              const values = points.map((point) => point[key] ?? null);
              return curveOf(values, { lineStyle: { color, width: 1.5 } }, 600);
            })
          : []),
      ],
      describe(index) {
        const point = points[index];
        const rows = point ? rowsOf(point) : [];
        if (!point || rows.length === 0) return '';
        return tipTitle(formatTime(instantOf(point.time), 'MM-DD HH:mm')) + tipRows(rows);
      },
    }),
  };
}
