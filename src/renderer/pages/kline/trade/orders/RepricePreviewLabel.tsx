import { XIcon } from 'lucide-react';
import type { Order } from '@/ctp-trading/records/order';
import { cn } from '@/ui/cn';
import { Spinner } from '@/ui/Spinner';
import { formatPriceType } from '../../../../shared/order-tickets/ticket/order-options';
import { orderRemainingVolume } from '../../../../shared/order-tickets/ticket/replaced-order';
import { formatLadderPrice } from '../../../../shared/order-tickets/ticket/ticket-prices';
import { LABEL_LOOK, LABEL_PLACE, orderLook } from '../order-look';
import { PriceLine, PriceTag } from '../PriceLine';
import { bandY, type PriceScale } from '../price-scale';
import { formatChartOrderSide } from './order-groups';
import type { RepricePreview } from './reprice-state';

interface Props {
  scale: PriceScale | null;
  preview: RepricePreview;
  /** As it is now. */
  order: Order;
  isSubmitting: boolean;
}

/** Where an order is being taken to: the price that it shows is the one that is sent. */
export function RepricePreviewLabel({ scale, preview, order, isSubmitting }: Props) {
  const { price, priceStep } = preview;
  const y = bandY(scale, price);
  if (!scale || y === undefined) return null;
  const { ink, edge, fill, stroke } = orderLook(order.direction);
  return (
    <>
      <svg className="absolute inset-0 size-full" aria-hidden="true">
        <PriceLine left={scale.left} right={scale.right} y={y} stroke={stroke} opacity={0.9} />
      </svg>
      <span style={{ top: y }} className={cn(LABEL_PLACE, LABEL_LOOK, 'gap-1.5', ink, edge)}>
        {orderRemainingVolume(order)}手 {formatPriceType(order.priceType)} {formatChartOrderSide(order)}
        {isSubmitting ? <Spinner size="sm" /> : <XIcon className="size-3" />}
      </span>
      <PriceTag left={scale.right} y={y} price={formatLadderPrice(price, priceStep)} className={fill} />
    </>
  );
}
