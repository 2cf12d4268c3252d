import type { ReactNode } from 'react';
import { GaugeChart } from '@/components/charts/GaugeChart';
import { ActionTip } from '@/components/values/ActionTip';
import { WarningTips } from '@/components/values/WarningTips';
import { formatNumber } from '@/shared-core/format/numbers';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { cn } from '@/ui/cn';
import { TooltipContents } from '../../../ground/shortcuts/help-texts';
import { formatVolatilityChange } from './ImpliedVolatilityDisplay';
import {
  formatPercentile,
  knownPercentile,
  type OptionMetrics,
  parseMetricNumber,
  volatilityChange,
} from './option-metrics';

const SIZES = {
  default: {
    value: 'text-lg',
    label: 'text-2xs',
    gauge: { height: 24, width: 30 },
    frame: 'rounded-lg',
    cell: 'gap-0.5 px-3 py-1.5',
  },
  sm: {
    value: 'text-xs',
    label: 'text-[0.5625rem]',
    gauge: { height: 20, width: 26 },
    frame: 'rounded-md',
    cell: 'px-2 py-0.5',
  },
} as const;

type Size = keyof typeof SIZES;

interface ValueProps {
  value: unknown;
  /** The figure that a percentile ranks. */
  ranked?: unknown;
  format: (value: number) => ReactNode;
}

/** A figure, or what stands for one that is missing or 0. */
function MetricValue({ value, ranked, format }: ValueProps) {
  if (parseMetricNumber(value) === null) return <WarningTips />;
  const known = knownPercentile(value, ranked);
  return known === null ? <span className="text-foreground">--</span> : format(known);
}

interface CellProps {
  label: string;
  helpKey: string;
  size: Size;
  className?: string;
  /** Nothing stands behind the figure at the moment. */
  isDoubtful?: boolean;
  children: ReactNode;
}

export function MetricCell({ label, helpKey, size, className, isDoubtful = false, children }: CellProps) {
  const looks = SIZES[size];
  return (
    <div className={cn('flex flex-col items-center justify-center', looks.cell)}>
      <span
        className={cn(
          'flex items-center gap-1 whitespace-nowrap text-muted-foreground [&_svg]:size-3',
          looks.label,
        )}
      >
        {isDoubtful && <WarningTips />}
        <ActionTip trigger={label} content={TooltipContents[helpKey]} triggerMode="icon" />
      </span>
      <span className={cn('flex items-center gap-1 font-mono font-semibold', looks.value, className)}>
        {children}
      </span>
    </div>
  );
}

interface Props {
  metrics: OptionMetrics;
  className?: string;
  size?: Size;
}

const upToTwo = (value: number) => formatNumber(value, 2);

/** What the options of a month say about it, on one line. */
export function OptionMetricsPanel({ metrics, className, size = 'default' }: Props) {
  const change = volatilityChange(metrics);
  const { gauge, frame, label } = SIZES[size];
  return (
    <div
      className={cn('flex w-fit divide-x border bg-primary-soft/40 tabular-nums', frame, className)}
      data-slot="option-metrics"
    >
      <MetricCell
        size={size}
        label="隐波"
        helpKey="atmv_current"
        className="text-iv"
        isDoubtful={metrics.isReadyFit !== true}
      >
        <MetricValue value={metrics.iv} format={(value) => formatNumber(value, 2, 2)} />
        {change !== undefined && (
          <span
            className={cn('rounded-full bg-muted px-1.5 font-sans', label)}
            style={{ color: getColorByNumberSign(change) }}
          >
            {formatVolatilityChange(change)}
          </span>
        )}
      </MetricCell>
      <MetricCell size={size} label="实波" helpKey="rv22" className="text-rv">
        <MetricValue value={metrics.rv} format={upToTwo} />
      </MetricCell>
      <MetricCell size={size} label="偏度" helpKey="skew_current" className="text-skew">
        <MetricValue value={metrics.skew} format={upToTwo} />
      </MetricCell>
      <MetricCell size={size} label="隐波%" helpKey="current_atmv_percentile" className="text-iv">
        <MetricValue value={metrics.ivPercentile} ranked={metrics.iv} format={formatPercentile} />
      </MetricCell>
      <MetricCell size={size} label="偏度%" helpKey="current_skew_percentile" className="text-skew">
        <MetricValue
          value={metrics.skewPercentile}
          ranked={metrics.skew}
          format={(value) => (
            <GaugeChart value={Math.round(value)} {...gauge} valueColor="var(--zent-skew)" />
          )}
        />
      </MetricCell>
    </div>
  );
}
