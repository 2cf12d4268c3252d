import { useMemo } from 'react';
import { type ConditionalOrder, isWaitingStop } from '@/ctp-trading/records/conditional-order';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { readTopOfBook } from '../../../shared/order-tickets/prices/quoted-price';
import { showOrderNotice } from '../../../shared/order-tickets/sending/order-notice';
import { openStopOrder } from '../../../shared/order-tickets/stop-orders/open-stop-orders';
import { changeOf } from '../../../shared/order-tickets/stop-orders/stop-order-form';
import {
  describeTriggerDoubt,
  isTriggerReached,
} from '../../../shared/order-tickets/stop-orders/stop-order-request';
import { describeStopOrderRequest } from '../../../shared/order-tickets/stop-orders/submit-stop-order';
import { listedCombinationLegs } from '../../../shared/trading/instruments/combination-legs';
import { readCombinationDisplayQuote } from '../../../shared/trading/instruments/combination-quote';
import {
  useCtpMarketDataBus,
  useCtpTradingActions,
  useCtpTradingSnapshot,
} from '../../../shared/trading/provider/hooks';
import type { ConditionalOrderDeeds } from './ConditionalOrderActions';
import { describeDeletedStop } from './deleted-stop';

/** It would go out as soon as it is started, or might, for all that is known. */
export interface DueStop {
  readonly order: ConditionalOrder;
  readonly doubt?: string | undefined;
}

/** Changes, stops, starts and deletes stop orders, and says how that went. */
export function useConditionalOrderDeeds(
  askToStart: (due: DueStop, start: () => void) => void,
): ConditionalOrderDeeds {
  const { setConditionalOrderEnabled, deleteConditionalOrder, refreshConditionalOrders } =
    useCtpTradingActions();
  const readState = useCtpTradingSnapshot();
  const bus = useCtpMarketDataBus();
  return useMemo(() => {
    const deleting = new Set<string>();
    /** By stop, whether the user has last asked for it to be on. */
    const switches = new Map<string, boolean>();
    const find = (conditionalId: string) =>
      readState().conditionalOrders.find((known) => known.conditionalId === conditionalId);
    const setEnabled = async (order: ConditionalOrder, enabled: boolean) => {
      const { conditionalId } = order;
      switches.set(conditionalId, enabled);
      const notice = await describeStopOrderRequest(
        () => setConditionalOrderEnabled({ conditionalId, enabled }),
        order,
        enabled ? '条件单已启动' : '条件单已停止',
        { tone: 'warning', title: '条件单启停失败' },
      );
      // A late answer would call a stop started that has been stopped since.
      if (notice.tone !== 'success' || switches.get(conditionalId) === enabled) showOrderNotice(notice);
    };
    const readLastPrice = (instrumentId: string) => {
      const contracts = indexInstruments(readState().instruments);
      const { productClass = '' } = contracts.get(instrumentId) ?? {};
      const legs = listedCombinationLegs(instrumentId, contracts);
      return readTopOfBook(readCombinationDisplayQuote(bus, instrumentId, legs, productClass), productClass)
        .last;
    };
    return {
      onEdit(order) {
        const { instruments, products } = readState();
        openStopOrder(changeOf(order, { instruments, products }));
      },
      onSetEnabled(conditionalId, enabled) {
        const order = find(conditionalId);
        // It has gone with the click.
        if (!order) return;
        const last = readLastPrice(order.instrumentId);
        const doubt = describeTriggerDoubt(readState(), last, '启动');
        // The market may have gone past it while nobody watched.
        if (enabled && (doubt || isTriggerReached(order, last))) {
          askToStart({ order, doubt }, () => void setEnabled(order, true));
        } else void setEnabled(order, enabled);
      },
      async onDelete(conditionalId) {
        const clicked = find(conditionalId);
        // Whoever presses again while the answer is late would read that it has failed: there is none any more.
        if (!clicked || deleting.has(conditionalId)) return;
        deleting.add(conditionalId);
        const notice = await describeStopOrderRequest(
          () => deleteConditionalOrder({ conditionalId }),
          clicked,
          '条件单已删除',
          { tone: 'warning', title: '条件单删除失败' },
        );
        deleting.delete(conditionalId);
        if (notice.tone !== 'success') return showOrderNotice(notice);
        const stop = find(conditionalId) ?? clicked;
        const fate = describeDeletedStop(stop, isWaitingStop(clicked), readState().orders);
        refreshConditionalOrders();
        showOrderNotice(fate ?? notice);
      },
    };
  }, [
    setConditionalOrderEnabled,
    deleteConditionalOrder,
    refreshConditionalOrders,
    readState,
    bus,
    askToStart,
  ]);
}
