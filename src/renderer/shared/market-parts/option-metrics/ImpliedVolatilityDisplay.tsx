import { formatNumber } from '@/shared-core/format/numbers';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { cn } from '@/ui/cn';
import { type OptionMetrics, parseMetricNumber, volatilityChange } from './option-metrics';

export const formatVolatilityChange = (change: number): string =>
  `${change > 0 ? '+' : ''}${formatNumber(change, 2)}`;

type Props = Pick<OptionMetrics, 'iv' | 'iv_1d_pre'> & { compact?: boolean };

/** The volatility at the money and its change in a day: 18.25 (+0.4) */
export function ImpliedVolatilityDisplay({ iv, iv_1d_pre, compact = false }: Props) {
  const value = parseMetricNumber(iv);
  if (!value) return '--';
  const change = volatilityChange({ iv, iv_1d_pre });
  const text = change !== undefined && formatVolatilityChange(change);
  return (
    <span className={cn('tabular-nums', compact && 'whitespace-nowrap')}>
      <span className="text-iv">{formatNumber(value, 2, 2)}</span>
      {change !== undefined && (
        <span
          className={compact ? 'text-2xs font-semibold' : 'ml-1'}
          style={{ color: getColorByNumberSign(change) }}
        >
          {compact ? text : `(${text})`}
        </span>
      )}
    </span>
  );
}
