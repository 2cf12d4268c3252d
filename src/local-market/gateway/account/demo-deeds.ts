import { roundPriceToTick } from '@/shared-core/format/prices';
import type { Counter } from '../counter';
import { BankDesk } from '../desk/bank-desk';
import { ConditionalOrders } from '../desk/conditional-orders';
import { ExecOrders } from '../desk/exec-orders';
import type { OrderRequest } from '../desk/order-desk';
import type { TransferDirection } from '../exchange/bank';
import { volumeOf } from '../exchange/holdings';
import { type ContractChoice, main, option, quietSpread, spread } from './demo-contracts';

export interface Deed {
  /** Trading days before today. */
  readonly daysAgo: number;
  /** A time from 21:00 on belongs to the evening before. */
  readonly time: `${number}:${number}`;
  readonly act: (counter: Counter) => void;
}

type Side = OrderRequest['side'];

const HEDGE_FLAG = 'SPECULATION';
const ROUTE = { frontId: 1, sessionId: 0 };

/** Takes what is offered; with a distance from the last price the order rests there instead. */
const order =
  (
    choose: ContractChoice,
    side: Side,
    volume: number,
    settings: { offset?: OrderRequest['offset']; away?: number } = {},
  ) =>
  (counter: Counter): void => {
    const { offset = 'OPEN', away = 0 } = settings;
    const contract = choose(counter);
    const quote = contract && counter.quotes.of(contract, counter.now());
    if (!contract || !quote?.isOpen) return;
    const offers = side === 'BUY' ? quote.asks : quote.bids;
    const distance = Math.max(2 * contract.tick, Math.abs(quote.last) * away) * (side === 'BUY' ? -1 : 1);
    const price = away ? roundPriceToTick(quote.last + distance, contract.tick) : offers.at(-1)?.price;
    if (price === undefined) return;
    counter.orders.submit(
      {
        contractId: contract.id,
        side,
        offset,
        price,
        volume,
        hedgeFlag: HEDGE_FLAG,
        clientOrderId: '',
        priceType: 'LIMIT',
        timeInForce: away ? 'GFD' : 'FAK',
      },
      ROUTE,
    );
  };

/** Sells at the market once the price has fallen that far. */
const stopLoss =
  (choose: ContractChoice, volume: number, fall: number) =>
  (counter: Counter): void => {
    const contract = choose(counter);
    if (!contract) return;
    const { last } = counter.quotes.of(contract, counter.now());
    const stops = new ConditionalOrders({
      counter,
      findRoute: () => undefined,
      hasLostOrder: () => false,
      onChange: () => {},
    });
    const terms = {
      offset: 'CLOSE',
      hedgeFlag: HEDGE_FLAG,
      timeInForce: 'GFD',
      priceMode: 'opponent',
    } as const;
    const triggerPrice = roundPriceToTick(last * (1 - fall), contract.tick);
    const { id: contractId, exchange } = contract;
    stops.create({ ...terms, contractId, exchange, side: 'SELL_STP', triggerPrice, volume }, '');
  };

/** Some of the calls with the lowest strike, which are worth it. */
const exerciseCalls =
  (volume: number) =>
  (counter: Counter): void => {
    const calls = counter.account.holdings.flatMap((holding) => {
      const contract = counter.contracts.find(holding.contractId, counter.now());
      const isFit = contract?.kind === 'option' && contract.right === 'C' && contract.exchange !== 'CFFEX';
      return isFit && holding.side === 'LONG' && volumeOf(holding) >= volume ? [contract] : [];
    });
    const call = calls.toSorted((one, other) => one.strike - other.strike)[0];
    if (!call) return;
    const terms = { clientExecOrderId: '', side: 'LONG', offset: 'CLOSE', hedgeFlag: HEDGE_FLAG } as const;
    const flags = { reservePositionFlag: 'UNRESERVE', closeFlag: 'NOT_TO_CLOSE' };
    new ExecOrders(counter).submit(
      { ...terms, ...flags, contractId: call.id, volume, action: 'EXEC' },
      ROUTE,
    );
  };

const transfer =
  (direction: TransferDirection, amount: number, refusal?: string) =>
  (counter: Counter): void => {
    const [card] = counter.account.cards;
    if (card) new BankDesk(counter).book(direction, card, amount, refusal ?? '');
  };

const warnOfOrders =
  (choose: ContractChoice, threshold: number) =>
  (counter: Counter): void => {
    const contract = choose(counter);
    const rule = { indicator: 'order_count', op: '>=', threshold } as const;
    if (contract) counter.store.update({ thresholds: [{ ...rule, contractId: contract.id }] });
  };

/** What the demo account has done: hedged and open positions, futures and options, of today and of earlier days. */
export const DEEDS: readonly Deed[] = [
  { daysAgo: 5, time: '10:05', act: order(spread('M'), 'BUY', 10) },
  { daysAgo: 4, time: '9:42', act: order(main('CU'), 'SELL', 2) },
  { daysAgo: 4, time: '10:40', act: order(spread('TA'), 'BUY', 4) },
  {
    daysAgo: 4,
    time: '10:42',
    act: order(quietSpread('Y', 'CF', 'SR', 'OI', 'P', 'AP', 'V', 'PP'), 'BUY', 2),
  },
  { daysAgo: 3, time: '9:50', act: order(main('T'), 'BUY', 2) },
  { daysAgo: 3, time: '13:50', act: order(option('M', 'P', -0.04), 'SELL', 15) },
  { daysAgo: 3, time: '13:52', act: order(option('M', 'C', 0.03), 'BUY', 10) },
  { daysAgo: 2, time: '10:51', act: order(main('IF'), 'BUY', 1) },
  { daysAgo: 2, time: '13:40', act: order(option('M', 'C', -0.03), 'BUY', 4) },
  { daysAgo: 2, time: '13:44', act: order(option('M', 'C', 0.05, 1), 'SELL', 6) },
  { daysAgo: 2, time: '13:46', act: order(option('M', 'P', -0.02, 1), 'BUY', 5) },
  { daysAgo: 1, time: '9:33', act: order(main('RB'), 'BUY', 20) },
  { daysAgo: 1, time: '14:20', act: order(option('IF', 'P', -0.03), 'BUY', 3) },
  { daysAgo: 1, time: '14:25', act: warnOfOrders(main('RB'), 400) },
  { daysAgo: 0, time: '21:02', act: order(main('CU'), 'BUY', 1) },
  { daysAgo: 0, time: '21:04', act: order(main('AU'), 'BUY', 1, { away: 0.02 }) },
  { daysAgo: 0, time: '8:50', act: transfer('deposit', 50_000) },
  { daysAgo: 0, time: '8:52', act: transfer('deposit', 800_000, '银行账户余额不足') },
  { daysAgo: 0, time: '9:06', act: order(main('CU'), 'SELL', 1) },
  { daysAgo: 0, time: '9:08', act: order(main('RB'), 'BUY', 5) },
  { daysAgo: 0, time: '9:16', act: order(main('TA'), 'SELL', 6) },
  { daysAgo: 0, time: '9:18', act: order(spread('M'), 'BUY', 3, { away: 0.2 }) },
  { daysAgo: 0, time: '9:21', act: exerciseCalls(2) },
  { daysAgo: 0, time: '9:24', act: stopLoss(main('RB'), 5, 0.03) },
  { daysAgo: 0, time: '9:36', act: order(main('T'), 'SELL', 1, { offset: 'CLOSE', away: 0.004 }) },
  { daysAgo: 0, time: '9:47', act: order(main('TA'), 'BUY', 6, { offset: 'CLOSE' }) },
];
