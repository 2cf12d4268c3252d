/*
 * Shows order tickets for a single order and an option strategy, and the dialog for orders that
 * stand in the way of a new one. The drafts are built once at module level from fixed inputs, and
 * each Ticket edits its own copy in state. Content creates a trading core, signs it in and
 * publishes quotes for the contracts in the drafts before the tickets render. Submitting does
 * nothing.
 */
import { useState } from 'react';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { DEFAULT_TRADING_STATE } from '@/ctp-trading/state/trading-state';
import { CloseReplaceDialog } from '@/renderer/shared/order-tickets/panel/CloseReplaceDialog';
import { OrderTicketContent } from '@/renderer/shared/order-tickets/panel/OrderTicketContent';
import type { CloseReplaceCandidate } from '@/renderer/shared/order-tickets/sending/close-replace';
import { createSingleOrderTicketDraft } from '@/renderer/shared/order-tickets/ticket/single-ticket';
import { createOptionStrategyOrderTicketDraft } from '@/renderer/shared/order-tickets/ticket/strategy-ticket';
import type { OrderTicketDraft } from '@/renderer/shared/order-tickets/ticket/ticket-draft';
import { CtpTradingContext } from '@/renderer/shared/trading/provider/trading-context';
import { createTradingCore } from '@/renderer/shared/trading/provider/trading-core';
import type { OptionLeg } from '@/strategy-core/legs/leg-types';
import { Button } from '@/ui/Button';
import { Sample } from '../Sample';

/**
 * Only bid and ask vary between contracts. The last, open and previous prices all equal the bid,
 * so a quote made here shows no change on the day.
 */
const quote = (instrumentId: string, bid: number, ask: number): MarketTick => ({
  instrumentId,
  lastPrice: bid,
  bidPrice1: bid,
  bidVolume1: 8,
  askPrice1: ask,
  askVolume1: 5,
  openPrice: bid,
  preSettlementPrice: bid,
  preClose: bid,
  volume: 100,
  openInterest: 900,
});

/**
 * A call at 75000 gets the id 'C75000' and the contract code 'cu2611C75000'. Apart from the sign
 * of delta, which follows the option type, the price and the Greeks are the same for every strike.
 */
const leg = (strike: number, orderSide: 'buy' | 'sell', optionType: 'C' | 'P' = 'C'): OptionLeg => ({
  id: `${optionType}${strike}`,
  symbol: '',
  strike,
  optionType,
  expiration: '202611',
  orderSide,
  quantity: 1,
  price: 1240,
  contract_code: `cu2611${optionType}${strike}`,
  forward: 75_120,
  delta: optionType === 'C' ? 0.52 : -0.48,
  gamma: 0.0001,
  vega: 88.3,
  theta: -21.4,
});

/**
 * The price of 108.105 is a whole multiple of the 0.005 step and equals the ask that Content
 * publishes for T2612.
 */
const SINGLE = createSingleOrderTicketDraft({
  accountName: '演示账户',
  instrumentName: 'T2612',
  priceStep: 0.005,
  priceMode: 'opponent',
  input: {
    instrumentId: 'T2612',
    exchangeId: 'CFFEX',
    direction: 'SHORT',
    offset: 'CLOSE',
    price: 108.105,
    volume: 3,
    priceType: 'LIMIT',
    timeInForce: 'GFD',
    hedgeFlag: 'SPECULATION',
  },
});

/**
 * Buys the 75000 call and sells the 76000 call and the 74000 put. The result may be empty, which
 * is why Content guards both the quotes and the ticket against a missing strategy.
 */
const STRATEGY = createOptionStrategyOrderTicketDraft({
  optionLegs: [leg(75_000, 'buy'), leg(76_000, 'sell'), leg(74_000, 'sell', 'P')],
  profile: { productAlias: '沪铜', availableExpirations: [{ exp: '202611', expDate: '20261026' }] },
  quantity: 2,
  timeInForce: 'GFD',
  // Both resolvers ignore the contract and give every leg the same answer, so the draft needs no
  // lookup of instrument data.
  resolvePriceStep: () => 2,
  resolveInstrumentMetadata: () => ({ exchangeId: 'SHFE', volumeMultiple: 5 }),
});

/**
 * Two resting orders of 3 lots with 1 filled leave 2 lots each, 4 in all, set against a new order
 * of 5 lots on the same contract, direction and offset. The resting orders differ only in their
 * ids.
 */
const CANDIDATE: CloseReplaceCandidate = {
  intentId: '',
  replacementClientOrderId: '',
  newOrder: {
    instrumentId: 'cu2611',
    exchangeId: 'SHFE',
    direction: 'SHORT',
    offset: 'CLOSETODAY',
    price: 75_120,
    volume: 5,
  },
  activeOrders: ['100042', '100043'].map((orderSysId) => ({
    orderId: orderSysId,
    orderSysId,
    orderSysIdRaw: orderSysId,
    clientOrderId: '',
    orderRef: '',
    frontId: 1,
    sessionId: 1,
    instrumentId: 'cu2611',
    exchangeId: 'SHFE',
    direction: 'SHORT',
    offset: 'CLOSETODAY',
    priceType: 'LIMIT',
    price: 75_300,
    volume: 3,
    volumeTraded: 1,
    hedgeFlag: 'SPECULATION',
    status: 'PART_FILLED',
    statusMsg: '',
    orderTime: '',
    orderDate: '',
    updateTime: '',
  })),
};

/**
 * The first draft only seeds the state, and cancelling returns to it, dropping all edits. A given
 * reason both blocks submitting and explains why; without one the ticket can be submitted.
 */
function Ticket({ first, width, reason }: { first: OrderTicketDraft; width: string; reason?: string }) {
  const [ticket, setTicket] = useState(first);
  return (
    <section className={`flex flex-col overflow-hidden rounded-lg border border-input bg-popover ${width}`}>
      <OrderTicketContent
        ticket={ticket}
        loading={false}
        marginPreviewLoading={false}
        canSubmit={reason === undefined}
        submitDisabledReason={reason}
        headerProps={{}}
        onTicketChange={setTicket}
        onCancel={() => setTicket(first)}
        onSubmit={() => {}}
      />
    </section>
  );
}

function Content() {
  // The dialog is mounted only while this is true, so each opening starts afresh. Confirming,
  // going back and closing all just unmount it.
  const [isAsking, setAsking] = useState(false);
  // The lazy initializer builds the core once and fills it during the first render, so the tickets
  // below find a signed-in session and quotes at once.
  const [core] = useState(() => {
    const trading = createTradingCore();
    trading.store.applyStatePatch({ ...DEFAULT_TRADING_STATE, isLoggedIn: true, wsStatus: 'connected' });
    // The session runtime takes its state from the store, so the patch above has to be applied
    // first.
    trading.sessionRuntime.sync(trading.store.getState());
    // The ids come from the finished draft and not from the input legs, so the quotes are
    // published under exactly the ids that the strategy ticket uses. Each leg gets 1236 bid and
    // 1240 ask.
    const options = (STRATEGY?.legs ?? []).map(({ instrumentId }) => quote(instrumentId, 1236, 1240));
    trading.marketDataBus.publishBatch([quote('T2612', 108.1, 108.105), ...options]);
    return trading;
  });
  return (
    <CtpTradingContext value={core}>
      <Sample label="One order; one that cannot be sent">
        <Ticket first={SINGLE} width="w-90" />
        <Ticket first={SINGLE} width="w-90" reason="请修改价格或数量" />
      </Sample>
      <Sample label="A strategy">{STRATEGY && <Ticket first={STRATEGY} width="w-142" />}</Sample>
      <Sample label="Orders that hold up another one">
        <Button onClick={() => setAsking(true)}>Ask</Button>
      </Sample>
      {isAsking && (
        <CloseReplaceDialog
          candidate={CANDIDATE}
          isRunning={false}
          onConfirm={() => setAsking(false)}
          onBack={() => setAsking(false)}
          onClose={() => setAsking(false)}
        />
      )}
    </CtpTradingContext>
  );
}

export const section = { title: 'Order tickets', Content };
