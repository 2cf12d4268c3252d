import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { isProductTrading, MAY_BE_CLOSED } from '@/ctp-trading/orders/product-hours';
import type { Order } from '@/ctp-trading/records/order';
import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { Spinner } from '@/ui/Spinner';
import { everySecond } from '../../../ground/window/second-hand';
import { useCtpTradingState } from '../../trading/provider/hooks';
import {
  CANCELLED_MEANWHILE,
  type CloseReplaceCandidate,
  wasCancelledMeanwhile,
} from '../sending/close-replace';
import { showOrderNotice } from '../sending/order-notice';
import { REPLACE_DIRECTION_LABELS } from '../sending/submit-close-replace';
import { HEDGE_FLAG_OPTIONS, labelOf, OFFSET_OPTIONS } from '../ticket/order-options';
import { orderRemainingVolume } from '../ticket/replaced-order';
import { useDoubleClickGuard } from './use-double-click-guard';

interface Props {
  candidate: CloseReplaceCandidate;
  isRunning: boolean;
  onConfirm: () => void;
  /** Back to the ticket. */
  onBack: () => void;
  onClose: () => void;
}

/** Asks whether the working close orders shall give way to the one that they hold up. */
export function CloseReplaceDialog({ candidate, isRunning, onConfirm, onBack, onClose }: Props) {
  const { newOrder, activeOrders } = candidate;
  const guardClick = useDoubleClickGuard();
  const tradingDay = useCtpTradingState((state) => state.tradingDay);
  const isTrading = useSyncExternalStore(everySecond, () =>
    isProductTrading(newOrder.instrumentId, tradingDay),
  );
  const isOvertaken =
    useCtpTradingState(({ orders }) => wasCancelledMeanwhile(candidate, orders)) && !isRunning;
  const goBack = useEffectEvent(() => {
    showOrderNotice(CANCELLED_MEANWHILE);
    onBack();
  });
  useEffect(() => {
    if (isOvertaken) goBack();
  }, [isOvertaken]);
  return (
    <Dialog open onOpenChange={(isOpen) => !isOpen && !isRunning && onClose()}>
      <DialogContent showCloseButton={!isRunning} aria-describedby={undefined} onClickCapture={guardClick}>
        <DialogHeader>
          <DialogTitle>确认撤旧挂新</DialogTitle>
        </DialogHeader>
        <ul className="grid max-h-60 gap-1 overflow-y-auto text-xs tabular-nums">
          {activeOrders.map((order) => (
            <li key={`${order.exchangeId} ${order.orderSysId}`}>
              撤单 {order.orderSysId.trim()}: {describe(order, orderRemainingVolume(order))}
            </li>
          ))}
          <li className="font-semibold">下单: {describe(newOrder, newOrder.volume)}</li>
        </ul>
        {!isTrading && <p className="text-xs text-warning">{MAY_BE_CLOSED}</p>}
        <DialogFooter>
          <Button variant="secondary" size="sm" disabled={isRunning} onClick={onBack}>
            取消
          </Button>
          <Button size="sm" disabled={isRunning} onClick={onConfirm}>
            {isRunning && <Spinner size="sm" />}
            {isRunning ? '处理中...' : '确认撤单并重挂'}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}

type Described = Pick<
  Order | PlaceOrderInput,
  'direction' | 'offset' | 'instrumentId' | 'price' | 'hedgeFlag'
>;

const describe = (order: Described, volume: number) =>
  [
    REPLACE_DIRECTION_LABELS[order.direction],
    labelOf(OFFSET_OPTIONS, order.offset),
    order.instrumentId,
    `价格 ${order.price}`,
    `${volume} 手`,
    labelOf(HEDGE_FLAG_OPTIONS, order.hedgeFlag || DEFAULT_HEDGE_FLAG),
  ].join(' ');
