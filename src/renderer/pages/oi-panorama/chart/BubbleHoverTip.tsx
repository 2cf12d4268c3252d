/*
 * Renders the tip of one bubble: its name, price or sector change, open interest and a reading of
 * both changes together. The caller passes the bubble as it is in the current frame, so the
 * figures follow the replay, while the anchor says where the tip belongs. For products a small
 * trend line closes the tip.
 */
import type { ReactNode } from 'react';
import { useClampedTipPosition } from '@/components/sheet/tip-position';
import { formatNumber, formatNumberWithSign } from '@/shared-core/format/numbers';
import { isDisplayablePrice } from '@/shared-core/format/prices';
import { getColorByParsedNumberSign } from '@/shared-core/format/sign-colors';
import { cn } from '@/ui/cn';
import type { Point } from '@/ui/page-scale';
import { floatingSurface } from '@/ui/surface';
import { toYi } from '../data/market-summary';
import type { OiViewMode } from '../data/panorama-store';
import type { Bubble } from './bubbles';
import { OiTipTrend } from './OiTipTrend';
import { describeMemberReading } from './readings';
import { usePriceDecimals } from './use-price-decimals';

const TIP_W = 200;
/**
 * Goes to the positioning hook only; the element sets no height and grows with its rows.
 */
const TIP_H = 80;
/**
 * Comes off both sides for the trend line: 200 - 2 * 10 leaves it 180 pixels.
 */
const PADDING = 10;

interface Props {
  variant: OiViewMode;
  bubble: Bubble;
  /** The median of all on the chart. */
  intensity: number;
  anchor: Point;
  host: { width: number; height: number };
}

/**
 * Takes a value that is in percent already and does not multiply by 100.
 */
const percent = (value: number) => `${formatNumberWithSign(formatNumber(value, 2, 2))}%`;

const Row = ({ label, color, children }: { label: string; color?: string; children: ReactNode }) => (
  <div className="flex justify-between gap-2 whitespace-nowrap">
    <dt className="text-muted-foreground">{label}</dt>
    <dd style={{ color }}>{children}</dd>
  </div>
);

export function BubbleHoverTip({ variant, bubble, intensity, anchor, host }: Props) {
  // The anchor is measured from the corner of the host, which is also where the tip's left and top
  // start.
  const place = useClampedTipPosition(anchor.x, anchor.y, host.width, host.height, { w: TIP_W, h: TIP_H });
  const priceDecimals = usePriceDecimals(bubble.id);
  const { name, nameCn, last, priceUnit, rawX, rawY, oiChgNotional } = bubble;
  // A sector has no price, and its `notional` holds the previous figure. So the labels change with
  // the mode, and price, notional change and trend are left out.
  const isSymbol = variant === 'symbol';
  // While the decimals of the product are unknown, 4 takes their place in the first argument only.
  const price = isDisplayablePrice(last) ? formatNumber(last, priceDecimals ?? 4, priceDecimals) : '—';
  // Null means unknown and gets a dash; a change of 0 is still formatted as a number.
  const added = oiChgNotional === null ? '—' : formatNumberWithSign(toYi(oiChgNotional));
  return (
    <div
      ref={place.ref}
      role="tooltip"
      className={cn(floatingSurface, 'pointer-events-none absolute flex flex-col gap-1.5 text-2xs')}
      style={{ left: place.left, top: place.top, width: TIP_W, padding: PADDING }}
    >
      <header className="flex items-baseline justify-between gap-2 text-xs">
        <b className="font-semibold">{nameCn ? `${nameCn}(${name})` : name}</b>
        <span className="text-right" style={{ color: getColorByParsedNumberSign(rawY) }}>
          {isSymbol && `${price} ${priceUnit && `${priceUnit} `}`}({percent(rawY)})
        </span>
      </header>
      <dl className="flex flex-col gap-1">
        <Row label={isSymbol ? '增减仓名义额' : '持仓变化'} color={getColorByParsedNumberSign(rawX)}>
          {isSymbol ? `${added} 亿 (${percent(rawX)})` : percent(rawX)}
        </Row>
        <Row label={isSymbol ? '持仓名义额' : '昨仓名义额'}>{toYi(bubble.notional)} 亿</Row>
        <Row label="价仓变化">{describeMemberReading(rawX, rawY, intensity)}</Row>
      </dl>
      <p className="text-muted-foreground">幅度相对当前可见点比较；金额非资金流向。</p>
      {isSymbol && <OiTipTrend symbol={bubble.id} isRising={rawY >= 0} width={TIP_W - 2 * PADDING} />}
    </div>
  );
}
