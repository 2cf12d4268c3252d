import { TarvikLink } from '@/components/decorative/TarvikLink';
import { formatNumberWithSign } from '@/shared-core/format/numbers';
import { formatTickPrice } from '@/shared-core/format/prices';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { ImpliedVolatilityDisplay } from '../option-metrics/ImpliedVolatilityDisplay';
import type { VolatilityChart } from '../smile/smile-charts';
import { ExpandButton } from './ExpandButton';
import { FitWarningTip } from './FitWarningTip';
import { useMonthRemaining } from './use-month-remaining';

interface Props extends Omit<VolatilityChart, 'options'> {
  productUnd: string;
  productHref?: string;
  /** Of the underlying: as many as its tick has. */
  priceDecimals?: number;
  expandable?: boolean;
  onExpand?: () => void;
}

/** A month in figures: its days, its forward and its volatility at the money. */
export function VolatilityChartHeader({
  productUnd,
  productHref,
  priceDecimals,
  expandable = false,
  onExpand,
  ...chart
}: Props) {
  const { underlying, underlyingRatio } = chart;
  const remaining = useMonthRemaining(productUnd, chart.currentExpiry, chart.daysToExpiry);
  const label = formatYYMM(chart.currentExpiry);
  return (
    <header className="grid grid-cols-[1fr_auto_1fr] items-center gap-2 px-2 pt-1.5 text-xs tabular-nums">
      <div className="flex items-center gap-1.5">
        {!chart.isReadyFit && <FitWarningTip />}
        <div>
          {productHref ? (
            <TarvikLink
              href={productHref}
              title="点击跳转行情页面"
              className="font-medium underline underline-offset-2"
              onClick={(event) => event.stopPropagation()}
            >
              {label}
            </TarvikLink>
          ) : (
            <span className="font-medium">{label}</span>
          )}
          {remaining && <p className="text-2xs text-muted-foreground">{remaining}</p>}
        </div>
      </div>
      <div title="合成标的" className="text-center">
        <span className="font-medium text-future">
          {underlying === undefined ? '--' : formatTickPrice(underlying, priceDecimals)}
        </span>
        {underlyingRatio !== undefined && (
          <p className="text-2xs" style={{ color: getColorByNumberSign(underlyingRatio) }}>
            ({formatNumberWithSign(underlyingRatio)}%)
          </p>
        )}
      </div>
      <div className="flex items-center justify-end gap-1">
        <span title="今日波动率">
          <ImpliedVolatilityDisplay iv={chart.atmvol_tday} iv_1d_pre={chart.atmvol_yday} />
        </span>
        {expandable && <ExpandButton onExpand={onExpand} />}
      </div>
    </header>
  );
}
