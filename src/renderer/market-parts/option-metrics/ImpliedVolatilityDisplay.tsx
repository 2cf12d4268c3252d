/*
 * Shows a volatility with two decimals and, if it can be worked out, its change beside it,
 * coloured by sign.
 */
import { formatNumber } from '@/shared-core/format/numbers';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { cn } from '@/ui/cn';
import { type OptionMetrics, parseMetricNumber, volatilityChange } from './option-metrics';

/** A volatility at the money and its change in a day. */
export function ImpliedVolatilityDisplay({
  compact = false,
  ...metrics
}: Pick<OptionMetrics, 'iv' | 'iv_1d_pre'> & { compact?: boolean }) {
  const iv = parseMetricNumber(metrics.iv);
  // A volatility of 0 is treated like a missing one and shows dashes.
  if (!iv) return <span>--</span>;
  const change = volatilityChange(metrics);
  // Only a rise gets a sign added here: 1.25 is given a plus, 0 is not. An unknown change is left
  // out altogether.
  const text = change === undefined ? '' : `${change > 0 ? '+' : ''}${formatNumber(change, 2)}`;
  return (
    <span className="whitespace-nowrap tabular-nums">
      <span className="text-iv">{formatNumber(iv, 2, 2)}</span>
      {change !== undefined && (
        <span
          className={cn(compact ? 'text-2xs font-medium' : 'ml-1')}
          style={{ color: getColorByNumberSign(change) }}
        >
          {compact ? text : `(${text})`}
        </span>
      )}
    </span>
  );
}
