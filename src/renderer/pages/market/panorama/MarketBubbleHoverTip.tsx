import { ArrowUpRightIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { useClampedTipPosition } from '@/components/sheet/tip-position';
import { formatNumber, formatNumberWithSign } from '@/shared-core/format/numbers';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { calculateTimeRemaining } from '@/shared-core/instruments/days-to-expiry';
import { cn } from '@/ui/cn';
import { floatingSurface } from '@/ui/surface';
import { TipTrend } from '../../../shared/market-parts/quadrant/TipTrend';
import { useProductProfiles } from '../../../shared/products/product-runtime';
import { isUsablePrice } from '../../../shared/trading/quotes/usable-price';
import type { PanoramaPoint } from './points';
import { describeMarketReading } from './quadrants';

const TIP_W = 300;
const TIP_H = 250;

interface Props {
  point: PanoramaPoint;
  anchor: { x: number; y: number };
  host: { width: number; height: number };
  onOpenChart: () => void;
  /** The pointer or the focus is in the tip, or has left it. */
  onHold: () => void;
  onRelease: () => void;
}

const signed = (value: number, unit = '') => (
  <span style={{ color: getColorByNumberSign(value) }}>
    {formatNumberWithSign(formatNumber(value, 2, 2))}
    {unit}
  </span>
);

export function MarketBubbleHoverTip(props: Props) {
  const { point, anchor, host } = props;
  const profile = useProductProfiles().find(({ productUnd }) => productUnd === point.prodUnd);
  const { ref, left, top } = useClampedTipPosition(anchor.x, anchor.y, host.width, host.height, {
    w: TIP_W,
    h: TIP_H,
  });
  const contract = point.exp
    ? point.prodUnd + point.exp.slice(2)
    : point.prodUnd === point.label
      ? ''
      : point.prodUnd;
  const price =
    point.price === null || !isUsablePrice(point.price)
      ? '--'
      : profile
        ? point.price.toFixed(profile.underlyingPricePrecision)
        : formatNumber(point.price);
  const volatility = point.atmvCurrent === null ? '--' : formatNumber(point.atmvCurrent, 2, 2);
  return (
    <section
      ref={ref}
      aria-label={`${point.label} 行情摘要`}
      onPointerEnter={props.onHold}
      onPointerLeave={props.onRelease}
      onFocus={props.onHold}
      onBlur={props.onRelease}
      className={cn(floatingSurface, 'absolute flex flex-col gap-2 p-4')}
      style={{ left, top, width: TIP_W }}
    >
      <header className="flex items-center gap-2">
        <h3 className="text-sm font-semibold">{point.label}</h3>
        {contract && point.chartHref ? (
          <button
            type="button"
            aria-label={`查看 ${point.label} 行情`}
            onClick={props.onOpenChart}
            className="flex items-center text-muted-foreground hover:text-foreground"
          >
            {contract}
            <ArrowUpRightIcon className="size-3" />
          </button>
        ) : (
          <span className="text-muted-foreground">{contract}</span>
        )}
        {point.nearExpiry && (
          <span className="rounded-xs bg-warning-soft px-1 text-2xs text-warning">临期</span>
        )}
        {point.expiryDate && (
          <span className={cn('ml-auto', point.nearExpiry ? 'text-warning' : 'text-muted-foreground')}>
            · 到期 {calculateTimeRemaining(point.expiryDate)}
          </span>
        )}
      </header>
      <div className="flex items-baseline gap-2">
        <span className="text-xl font-semibold">{price}</span>
        {signed(point.x, '%')}
        <Group label={`隐含波动率 ${volatility} ${formatNumberWithSign(formatNumber(point.y, 2, 2))}`}>
          <span className="text-iv">{volatility}</span> {signed(point.y)}
        </Group>
      </div>
      {point.previewCode && (
        <TipTrend
          code={point.previewCode}
          isRising={point.x >= 0}
          width={TIP_W - 32}
          height={66}
          strokeWidth={1.8}
        />
      )}
      <dl className="flex justify-between">
        <dt className="text-muted-foreground">市场解读</dt>
        <dd>{describeMarketReading(point.x, point.y)}</dd>
      </dl>
    </section>
  );
}

const Group = ({ label, children }: { label: string; children: ReactNode }) => (
  <span role="img" aria-label={label} className="ml-auto">
    {children}
  </span>
);
