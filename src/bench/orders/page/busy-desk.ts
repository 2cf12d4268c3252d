import type { CtpSnapshot } from '@/bridge';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { withFills } from '@/ctp-trading/records/trade';
import { type MarketBatchText, writeMarketBatch } from '@/ctp-trading/replica/market-batch';
import { describeStateChange, type StateUpdate } from '@/ctp-trading/replica/state-update';
import { DEFAULT_TRADING_STATE, type TradingState } from '@/ctp-trading/state/trading-state';
import { sampleInstrument, sampleOrder, sampleTrade } from '@/ctp-trading/testing/sample-records';

const RECORDS = 10_000;
const CONTRACTS = 1000;
const BATCH_MS = 25;

const contractOf = (index: number) => `rb${index % CONTRACTS}`;
const timeOf = (index: number) =>
  [9 + (index % 6), index % 60, (index * 7) % 60].map((part) => String(part).padStart(2, '0')).join(':');

function createState(): TradingState {
  const orders = Array.from({ length: RECORDS }, (_, index) => {
    const id = String(100_000 + index);
    const status = index % 9 === 0 ? 'SUBMITTED' : 'FILLED';
    const fields = { instrumentId: contractOf(index), status, orderTime: timeOf(index) } as const;
    return sampleOrder({ orderId: id, orderSysId: id, orderRef: id, clientOrderId: id, ...fields });
  });
  const trades = orders.map(({ orderSysId, instrumentId, orderTime }, index) => {
    const fields = { orderSysId, instrumentId, tradeTime: orderTime, commissionAvailable: true };
    return sampleTrade({ tradeKey: `${index}`, tradeId: `${index}`, ...fields });
  });
  return {
    ...DEFAULT_TRADING_STATE,
    isLoggedIn: true,
    wsStatus: 'connected',
    orders,
    trades,
    instruments: Array.from({ length: CONTRACTS }, (_, index) =>
      sampleInstrument({ instrumentId: contractOf(index) }),
    ),
    orderTradeSummaries: withFills({}, trades),
  };
}

/** The main process late on a busy day, as a page sees it. */
export function createBusyDesk() {
  let state = createState();
  let known: TradingState | undefined;
  let quoted = 0;
  let tell = (_update: StateUpdate) => {};
  let quote = (_batch: MarketBatchText) => {};
  const publish = () => {
    for (const update of describeStateChange(known, state)) tell(structuredClone(update));
    known = state;
  };
  const nothing = () => () => {};
  return {
    bridge: {
      async subscribeCtp(): Promise<CtpSnapshot> {
        publish();
        return { marketData: [] };
      },
      unsubscribeCtp: async () => {},
      writeLog: async () => {},
      sendCtp: () => {},
      onCtpRiskRequest: nothing,
      onCtpFeedback: nothing,
      onCtpStatePatch(listener: typeof tell) {
        tell = listener;
        return () => {};
      },
      onCtpMarketBatch(listener: typeof quote) {
        quote = listener;
        return () => {};
      },
    },
    /** Quotes come as evenly as a timer lets them. Returns the undo. */
    startQuotes(perSecond: number): () => void {
      const timer = setInterval(() => {
        const ticks = Array.from({ length: (perSecond * BATCH_MS) / 1000 }, () => {
          quoted += 1;
          return {
            instrumentId: contractOf(quoted),
            lastPrice: 3500 + (Math.floor(quoted / CONTRACTS) % 50),
          } as MarketTick;
        });
        quote(writeMarketBatch({ ticks }));
      }, BATCH_MS);
      return () => clearInterval(timer);
    },
    /** One more lot of an order that is long off the screen. */
    changeOrder(): void {
      const order = state.orders[5000]!;
      const changed = { ...order, volumeTraded: order.volumeTraded + 1 };
      state = { ...state, orders: state.orders.with(5000, changed) };
      publish();
    },
  };
}
