import { PlusIcon } from 'lucide-react';
import { type RefObject, useSyncExternalStore } from 'react';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { TradeSideButtons } from '../../../shared/order-tickets/panel/TradeSideButtons';
import { useDoubleClickGuard } from '../../../shared/order-tickets/panel/use-double-click-guard';
import { formatLadderPrice } from '../../../shared/order-tickets/ticket/ticket-prices';
import type { PricePick } from '../chart/chart-pointer';
import { PriceTag } from './PriceLine';
import { bandY } from './price-scale';
import type { TradeView } from './use-trade-view';

interface Props {
  containerRef: RefObject<HTMLDivElement | null>;
  view: TradeView;
  pick: PricePick;
  priceStep: number;
  /** Its price no longer follows the pointer. */
  isLocked: boolean;
  onLock: () => void;
  /** Yields whether something was opened for it. */
  onTrade: (side: OrderSide, price: number) => boolean;
  onDismiss: () => void;
}

/** Offers an order at a price on the chart, and stays on that price. */
export function TradePrompt(props: Props) {
  const { containerRef, view, pick, priceStep, isLocked, onLock, onTrade, onDismiss } = props;
  const scale = useSyncExternalStore(view.scale.subscribe, view.scale.getSnapshot);
  const y = bandY(scale, pick.price);
  if (!scale || y === undefined) return null;
  const price = formatLadderPrice(pick.price, priceStep);
  return (
    <>
      <PriceTag left={scale.right} y={y} price={price} className="bg-neutral-fill" />
      <div
        ref={containerRef}
        style={{ right: pick.right, top: y }}
        // The plus comes where the labels have the buttons that close and cancel: it must not take their clicks.
        className={cn('pointer-events-auto absolute flex -translate-y-1/2', !isLocked && '-z-1')}
      >
        {isLocked ? (
          <SideChoice
            onChoose={(side) => {
              if (onTrade(side, pick.price)) onDismiss();
            }}
          />
        ) : (
          <Button
            variant="outline"
            size="icon-mini"
            className="size-5 bg-card"
            aria-label={`在价格 ${price} 创建订单`}
            onClick={onLock}
          >
            <PlusIcon />
          </Button>
        )}
      </div>
    </>
  );
}

/** Comes up under a pointer that has just clicked. */
const SideChoice = ({ onChoose }: { onChoose: (side: OrderSide) => void }) => (
  <div onClickCapture={useDoubleClickGuard()}>
    <TradeSideButtons
      className="rounded-md border bg-card px-0.5"
      buttonClassName="h-6"
      onSideClick={(_event, side) => onChoose(side)}
    />
  </div>
);
