import { formatLadderPrice } from '../../../../shared/order-tickets/ticket/ticket-prices';
import { orderLook } from '../order-look';
import { PriceLine, PriceTag } from '../PriceLine';
import type { PriceScale } from '../price-scale';
import type { OpenOrderAnchor } from './order-anchors';
import type { RepricePreview } from './reprice-state';

interface Props {
  anchors: readonly OpenOrderAnchor[];
  scale: PriceScale | null;
  priceStep: number;
  /** Its order steps back behind the place it is taken to. */
  preview: RepricePreview | undefined;
}

const INACTIVE = 'var(--muted-foreground)';

/** The lines at the prices of the orders, with their tags on the axis. */
export function OrderLines({ anchors, scale, priceStep, preview }: Props) {
  if (!scale) return null;
  const { left, right } = scale;
  const lines = anchors.map((anchor) => {
    const { group } = anchor;
    const isInactive = group.orders.some(({ orderId }) => orderId === preview?.order.orderId);
    return { ...anchor, isInactive, ...orderLook(group.direction) };
  });
  return (
    <>
      <svg className="absolute inset-0 size-full" aria-hidden="true">
        {lines.map(({ group, lineY, labelY, isInactive, stroke }) => (
          <g key={group.id}>
            <PriceLine
              left={left}
              right={right}
              y={lineY}
              stroke={isInactive ? INACTIVE : stroke}
              opacity={isInactive ? 0.38 : 0.58}
            />
            {Math.abs(labelY - lineY) >= 0.5 && (
              <line
                x1={right}
                x2={right}
                y1={lineY}
                y2={labelY}
                stroke={isInactive ? INACTIVE : stroke}
                opacity={isInactive ? 0.45 : 0.72}
              />
            )}
          </g>
        ))}
      </svg>
      {lines.map(({ group, lineY, isInactive, fill }) => (
        <PriceTag
          key={group.id}
          left={right}
          y={lineY}
          price={formatLadderPrice(group.price, priceStep)}
          className={isInactive ? 'bg-neutral-fill opacity-65' : fill}
        />
      ))}
    </>
  );
}
