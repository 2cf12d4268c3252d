import { cn } from '@/ui/cn';
import { formatLadderPrice } from '../../../../shared/order-tickets/ticket/ticket-prices';
import { LABEL_LOOK, LABEL_PLACE, orderLook } from '../order-look';
import { PriceLine, PriceTag } from '../PriceLine';
import { bandY, type PriceScale } from '../price-scale';
import { isChartPositionProtectUpward, PROTECT_LABELS, type ProtectKind } from './protection';
import type { Protection } from './use-protect-drag';

interface ShadeProps {
  scale: PriceScale;
  /** Of the position. */
  y: number;
  netPosition: number;
  shown: Protection | null;
  hovered: ProtectKind | undefined;
}

/** The part of the chart between the position and what protects it, or in which that can lie. */
export function ProtectionShade({ scale, y, netPosition, shown, hovered }: ShadeProps) {
  const edge = hovered && (isChartPositionProtectUpward(hovered, netPosition) ? scale.top : scale.bottom);
  const end = shown ? bandY(scale, shown.price) : edge;
  if (end === undefined) return null;
  const { left, right } = scale;
  return (
    <span
      aria-hidden="true"
      style={{ left, width: right - left, top: Math.min(y, end), height: Math.abs(end - y) }}
      className="absolute -z-10 bg-foreground/8"
    />
  );
}

interface LineProps {
  scale: PriceScale;
  netPosition: number;
  priceStep: number;
  protection: Protection;
}

/** A price that protects a position, in the colour of its side. */
export function ProtectionLine({ scale, netPosition, priceStep, protection: { kind, price } }: LineProps) {
  const y = bandY(scale, price);
  if (y === undefined) return null;
  const { ink, edge, fill, stroke } = orderLook(
    isChartPositionProtectUpward(kind, netPosition) ? 'LONG' : 'SHORT',
  );
  return (
    <>
      <svg className="absolute inset-0 size-full" aria-hidden="true">
        <PriceLine left={scale.left} right={scale.right} y={y} stroke={stroke} opacity={0.9} />
      </svg>
      <span style={{ top: y }} className={cn(LABEL_PLACE, LABEL_LOOK, ink, edge)}>
        {PROTECT_LABELS[kind]}
      </span>
      <PriceTag left={scale.right} y={y} price={formatLadderPrice(price, priceStep)} className={fill} />
    </>
  );
}
