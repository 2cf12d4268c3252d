import { formatNumber, isFiniteNumber, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { cn } from '@/ui/cn';
import {
  formatPercentile,
  knownPercentile,
  type OptionMetrics,
  volatilityChange,
} from '../option-metrics/option-metrics';
import { SHARE_CARD_GLASS } from '../share/ShareCard';
import { knownFigure } from '../smile/expiry-data';

type Figure = number | string | null | undefined;

interface ShareOptionContext {
  readonly eyebrow: string;
  readonly productName: string;
  readonly contractCode?: string;
  readonly daysToExpiry?: number;
  readonly underlyingPrice?: Figure;
  /** As many as its tick has. */
  readonly priceDecimals?: number;
  readonly underlyingChangePercent?: number;
  readonly metrics?: OptionMetrics;
  /** Shown where the metrics have no volatility. */
  readonly ivFallback?: Figure;
  readonly ivPrevFallback?: Figure;
}

const MISSING = '—';
const shareMetric = (value: Figure) => (knownFigure(value) === null ? MISSING : formatNumber(value, 2));
const sharePercentile = (value: Figure, ranked: Figure) => {
  const known = knownPercentile(value, ranked);
  return known === null ? MISSING : formatPercentile(known);
};
const signed = (value: number, text: string) => (value > 0 ? `+${text}` : text);

/** The decimals of its tick, two at least: a fund at 3.42 reads 3.420. Where the tick is unknown, as many as it has. */
function priceText(price: Figure, decimals?: number): string {
  const number = toFiniteNumberOrNull(price);
  if (number === null) return MISSING;
  return number.toLocaleString('en-US', {
    minimumFractionDigits: Math.max(2, decimals ?? 0),
    maximumFractionDigits: Math.max(2, decimals ?? 4),
  });
}

const MetricCell = ({ label, color, value }: { label: string; color: string; value: string }) => (
  <div className={cn(SHARE_CARD_GLASS, 'min-w-0 rounded-md px-2 py-1 text-center')}>
    <p className="text-2xs text-muted-foreground">{label}</p>
    <p className="truncate font-mono text-xs font-medium" style={{ color }}>
      {value}
    </p>
  </div>
);

/** Which contracts a share card is about, and where they stand. */
export function ShareOptionContextHeader({
  productName,
  contractCode,
  metrics = {},
  ...context
}: ShareOptionContext) {
  const { daysToExpiry, underlyingChangePercent: percent } = context;
  const volatility =
    knownFigure(metrics.iv) === null
      ? { iv: context.ivFallback, iv_1d_pre: context.ivPrevFallback }
      : metrics;
  const iv = knownFigure(volatility.iv);
  const change = volatilityChange(volatility);
  const { rv, skew, ivPercentile, skewPercentile } = metrics;
  const hasMore = [rv, skew, ivPercentile, skewPercentile].some((value) => knownFigure(value) !== null);
  const priceColor = isFiniteNumber(percent) ? getColorByNumberSign(percent) : undefined;
  return (
    <section className="grid gap-2.5 tabular-nums">
      <div className="flex items-end justify-between gap-2">
        <div className="min-w-0">
          <p className="text-2xs text-muted-foreground">{context.eyebrow}</p>
          <h2
            className="truncate text-lg font-medium"
            title={[productName, contractCode].filter(Boolean).join(' ')}
          >
            {productName} {contractCode && <span className="font-mono text-sm">{contractCode}</span>}
          </h2>
        </div>
        {isFiniteNumber(daysToExpiry) && (
          <span className={cn(SHARE_CARD_GLASS, 'shrink-0 rounded-full px-2.5 py-0.5 text-xs')}>
            剩余 <b>{daysToExpiry}</b> 天
          </span>
        )}
      </div>
      <div className="flex justify-between gap-2">
        <div style={{ color: priceColor }}>
          <p className="text-2xs text-muted-foreground">标的价格</p>
          <p className="text-xl font-medium">{priceText(context.underlyingPrice, context.priceDecimals)}</p>
          {isFiniteNumber(percent) && <p className="text-xs">{signed(percent, `${percent}%`)}</p>}
        </div>
        <div className="text-right">
          <p className="text-2xs text-muted-foreground">隐含波动率</p>
          <p className="text-xl font-medium text-iv">
            {iv === null ? MISSING : formatNumber(iv, 2, 2)}
            {iv !== null && <span className="text-sm">%</span>}
          </p>
          {change !== undefined && (
            <p className="text-xs">
              <span className="text-muted-foreground">较昨日 </span>
              <span style={{ color: getColorByNumberSign(change) }}>{signed(change, change.toFixed(2))}</span>
            </p>
          )}
        </div>
      </div>
      {hasMore && (
        <div className="grid grid-cols-4 gap-1.5">
          <MetricCell label="实波" color="var(--zent-rv)" value={shareMetric(rv)} />
          <MetricCell label="偏度" color="var(--zent-skew)" value={shareMetric(skew)} />
          <MetricCell
            label="隐波分位"
            color="var(--zent-iv)"
            value={sharePercentile(ivPercentile, metrics.iv)}
          />
          <MetricCell
            label="偏度分位"
            color="var(--zent-skew)"
            value={sharePercentile(skewPercentile, skew)}
          />
        </div>
      )}
    </section>
  );
}
