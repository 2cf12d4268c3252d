import { useMemo, useState } from 'react';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { resolveInstrumentPriceTick } from '../../order-tickets/instrument-price-tick';
import { showOrderNotice } from '../../order-tickets/order-notice';
import { HEDGE_FLAG_OPTIONS } from '../../order-tickets/order-options';
import type { StopOrderRequest } from '../../order-tickets/stop-orders/stop-order-request';
import { describeStopOrderRequest } from '../../order-tickets/stop-orders/submit-stop-order';
import { useCtpTradingActions, useCtpTradingSnapshot } from '../../trading/provider/hooks';
import type { ConditionalOrderDeeds } from './ConditionalOrderActions';

/** Changes, stops, starts and deletes stop orders, and says how that went. */
export function useConditionalOrderDeeds() {
  const { setConditionalOrderEnabled, deleteConditionalOrder, refreshConditionalOrders } =
    useCtpTradingActions();
  const readState = useCtpTradingSnapshot();
  const [edited, setEdited] = useState<StopOrderRequest>();

  const deeds = useMemo<ConditionalOrderDeeds>(
    () => ({
      onEdit(order) {
        const { instruments, products } = readState();
        setEdited({
          ...toRequest(order),
          productClass: indexInstruments(instruments).get(order.instrumentId)?.productClass ?? '',
          tick: resolveInstrumentPriceTick(order.instrumentId, instruments, products),
        });
      },
      async onSetEnabled(conditionalId, enabled) {
        const notice = await describeStopOrderRequest(
          () => setConditionalOrderEnabled({ conditionalId, enabled }),
          { title: enabled ? '条件单已启动' : '条件单已停止' },
          { tone: 'warning', title: '条件单启停失败' },
        );
        showOrderNotice(notice);
      },
      async onDelete(conditionalId) {
        const notice = await describeStopOrderRequest(
          () => deleteConditionalOrder({ conditionalId }),
          { title: '条件单已删除' },
          { tone: 'warning', title: '条件单删除失败' },
        );
        if (notice.tone === 'success') refreshConditionalOrders();
        showOrderNotice(notice);
      },
    }),
    [setConditionalOrderEnabled, deleteConditionalOrder, refreshConditionalOrders, readState],
  );
  return { deeds, edited, endEdit: () => setEdited(undefined) };
}

function toRequest(order: ConditionalOrder): Omit<StopOrderRequest, 'productClass' | 'tick'> {
  const { conditionalId, instrumentId, exchangeId, side, triggerPrice, limitPrice, priceMode } = order;
  const { volume, offset, hedgeFlag, timeInForce } = order;
  const isKnown = HEDGE_FLAG_OPTIONS.some(({ value }) => value === hedgeFlag);
  return {
    ...{ id: crypto.randomUUID(), conditionalId, instrumentId, exchangeId, side, triggerPrice, limitPrice },
    ...{ volume, offset, timeInForce, hedgeFlag: isKnown ? hedgeFlag : 'SPECULATION' },
    ...(priceMode && { priceMode }),
  };
}
