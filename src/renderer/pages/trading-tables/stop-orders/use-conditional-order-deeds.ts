import { useMemo, useState } from 'react';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { readTopOfBook } from '../../../shared/order-tickets/prices/quoted-price';
import { showOrderNotice } from '../../../shared/order-tickets/sending/order-notice';
import { openStopOrder } from '../../../shared/order-tickets/stop-orders/open-stop-orders';
import { changeOf } from '../../../shared/order-tickets/stop-orders/stop-order-form';
import { isTriggerReached } from '../../../shared/order-tickets/stop-orders/stop-order-request';
import { describeStopOrderRequest } from '../../../shared/order-tickets/stop-orders/submit-stop-order';
import { listedCombinationLegs } from '../../../shared/trading/instruments/combination-legs';
import { readCombinationDisplayQuote } from '../../../shared/trading/instruments/combination-quote';
import {
  useCtpMarketDataBus,
  useCtpTradingActions,
  useCtpTradingSnapshot,
} from '../../../shared/trading/provider/hooks';
import type { ConditionalOrderDeeds } from './ConditionalOrderActions';

/** Changes, stops, starts and deletes stop orders, and says how that went. */
export function useConditionalOrderDeeds() {
  const { setConditionalOrderEnabled, deleteConditionalOrder, refreshConditionalOrders } =
    useCtpTradingActions();
  const readState = useCtpTradingSnapshot();
  const bus = useCtpMarketDataBus();
  /** The one that would go out as soon as it is started. */
  const [due, setDue] = useState<ConditionalOrder>();

  const { deeds, setEnabled } = useMemo(() => {
    const setEnabled = async (conditionalId: string, enabled: boolean) => {
      const notice = await describeStopOrderRequest(
        () => setConditionalOrderEnabled({ conditionalId, enabled }),
        { title: enabled ? '条件单已启动' : '条件单已停止' },
        { tone: 'warning', title: '条件单启停失败' },
      );
      showOrderNotice(notice);
    };
    const readLastPrice = (instrumentId: string) => {
      const contracts = indexInstruments(readState().instruments);
      const { productClass = '' } = contracts.get(instrumentId) ?? {};
      const legs = listedCombinationLegs(instrumentId, contracts);
      return readTopOfBook(readCombinationDisplayQuote(bus, instrumentId, legs, productClass), productClass)
        .last;
    };
    const deeds: ConditionalOrderDeeds = {
      onEdit(order) {
        const { instruments, products } = readState();
        openStopOrder(changeOf(order, { instruments, products }));
      },
      onSetEnabled(conditionalId, enabled) {
        const order = readState().conditionalOrders.find((known) => known.conditionalId === conditionalId);
        // The market may have gone past it while nobody watched.
        if (enabled && order && isTriggerReached(order, readLastPrice(order.instrumentId))) setDue(order);
        else void setEnabled(conditionalId, enabled);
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
    };
    return { deeds, setEnabled };
  }, [setConditionalOrderEnabled, deleteConditionalOrder, refreshConditionalOrders, readState, bus]);
  return {
    deeds,
    due,
    start: ({ conditionalId }: ConditionalOrder) => setEnabled(conditionalId, true),
    endStart: () => setDue(undefined),
  };
}
