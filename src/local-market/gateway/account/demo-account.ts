import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { addDays, dayCode, HOUR_MS, MINUTE_MS, parseDay } from '@/shared-core/clock';
import type { SimulatedMarket } from '../../market/market';
import type { Contract, Future } from '../contracts/contract';
import { Counter } from '../counter';
import { DEMO_TRADING_LOGIN } from '../demo-login';
import { openLedger } from '../exchange/funds';
import { ACCOUNT_LAYOUT, type Account } from './account';
import { sealSecret } from './secrets';

const FIRST_DEPOSIT = 2_000_000;

const CARDS = [
  {
    bankId: '1',
    bankName: '工商银行',
    bankAccount: '6222020200112233445',
    currency: 'CNY',
    balance: 500_000,
  },
  {
    bankId: '4',
    bankName: '建设银行',
    bankAccount: '6217000010088776655',
    currency: 'CNY',
    balance: 120_000,
  },
];

type ContractChoice = (counter: Counter) => Contract | undefined;

interface Deal {
  /** Trading days before today. */
  readonly daysAgo: number;
  /** Of the day session. */
  readonly time: `${number}:${number}`;
  readonly contract: ContractChoice;
  readonly side: 'BUY' | 'SELL';
  readonly volume: number;
  /** "OPEN" when absent. */
  readonly offset?: Offset;
}

/** What the account has done so far: hedged and open positions, futures and options, of today and of earlier days. */
const DEALS: readonly Deal[] = [
  { daysAgo: 5, time: '10:05', contract: spread('M'), side: 'BUY', volume: 10 },
  { daysAgo: 4, time: '9:42', contract: main('CU'), side: 'SELL', volume: 2 },
  { daysAgo: 3, time: '13:50', contract: option('M', 'P', -0.04), side: 'SELL', volume: 15 },
  { daysAgo: 3, time: '13:52', contract: option('M', 'C', 0.03), side: 'BUY', volume: 10 },
  { daysAgo: 2, time: '10:51', contract: main('IF'), side: 'BUY', volume: 1 },
  { daysAgo: 1, time: '9:33', contract: main('RB'), side: 'BUY', volume: 20 },
  { daysAgo: 1, time: '14:20', contract: option('IF', 'P', -0.03), side: 'BUY', volume: 3 },
  { daysAgo: 0, time: '9:08', contract: main('RB'), side: 'BUY', volume: 5 },
  { daysAgo: 0, time: '9:16', contract: main('TA'), side: 'SELL', volume: 6 },
  { daysAgo: 0, time: '9:47', contract: main('TA'), side: 'BUY', volume: 6, offset: 'CLOSE' },
];

function main(code: string): ContractChoice {
  return (counter) => {
    const product = counter.market.product(code);
    const month = product && counter.market.mainUnderlying(product, counter.now());
    return month && counter.contracts.find(month.code, counter.now());
  };
}

function spread(code: string): ContractChoice {
  return (counter) => {
    const near = main(code)(counter) as Future | undefined;
    const contracts = near ? [...counter.contracts.ofProduct(near.product, counter.now()).values()] : [];
    return contracts.find((contract) => contract.kind === 'spread' && contract.near.id === near?.id);
  };
}

/** The option whose strike is nearest to that distance from the price. */
function option(code: string, right: 'C' | 'P', distance: number): ContractChoice {
  return (counter) => {
    const { market, contracts } = counter;
    const at = counter.now();
    const product = market.product(code);
    const series = product && market.mainSeries(product, at);
    if (!series) return undefined;
    const wanted = market.lastPrice(series.underlying, at) * (1 + distance);
    const options = [...contracts.ofProduct(product, at).values()].filter(
      (contract) => contract.kind === 'option' && contract.series === series && contract.right === right,
    );
    const gap = (contract: Contract) =>
      contract.kind === 'option' ? Math.abs(contract.strike - wanted) : Number.POSITIVE_INFINITY;
    return options.toSorted((one, other) => gap(one) - gap(other))[0];
  };
}

/**
 * A new account with a past: its deals are made on the simulated market at their own time, so that positions,
 * money and statements are what they would be.
 */
export function openDemoAccount(market: SimulatedMarket, now: number): Account {
  const days = lastTradingDays(market, now, 1 + Math.max(...DEALS.map(({ daysAgo }) => daysAgo)));
  let at = parseDay(days[0]!)! + 9 * HOUR_MS;
  const counter = new Counter({
    market,
    now: () => at,
    account: blankAccount(days[0]!),
    save: () => {},
    reports: { order: () => {}, trade: () => {}, cancelRejected: () => {} },
  });
  for (const deal of DEALS) {
    const [hours = 0, minutes = 0] = deal.time.split(':').map(Number);
    at = parseDay(days.at(-1 - deal.daysAgo)!)! + hours * HOUR_MS + minutes * MINUTE_MS;
    if (at > now) break;
    counter.turnDay();
    makeDeal(counter, deal);
  }
  at = now;
  counter.turnDay();
  return counter.account;
}

function makeDeal(counter: Counter, { contract: choose, side, volume, offset = 'OPEN' }: Deal): void {
  const contract = choose(counter);
  if (!contract) return;
  const { bids, asks } = counter.quotes.of(contract, counter.now());
  const price = (side === 'BUY' ? asks : bids).at(-1)?.price;
  if (price === undefined) return;
  const terms = { contractId: contract.id, side, offset, price, volume } as const;
  counter.orders.submit(
    { ...terms, priceType: 'LIMIT', timeInForce: 'FAK', hedgeFlag: 'SPECULATION', clientOrderId: '' },
    { frontId: 1, sessionId: 0 },
  );
}

function blankAccount(tradingDay: string): Account {
  const { userId, password, fundPassword, bankPassword } = DEMO_TRADING_LOGIN;
  return {
    layout: ACCOUNT_LAYOUT,
    userId,
    investorName: '演示账户',
    password: sealSecret(password),
    fundPassword: sealSecret(fundPassword),
    tradingDay,
    ledger: openLedger(FIRST_DEPOSIT),
    holdings: [],
    orders: [],
    trades: [],
    execOrders: [],
    autoOrders: [],
    conditionalOrders: [],
    orderCounts: {},
    thresholds: [],
    statements: {},
    cards: CARDS.map((card) => ({ ...card, password: sealSecret(bankPassword) })),
    transfers: [],
    confirmedDay: '',
    sequence: 100_000,
  };
}

/** The last one is today's. */
function lastTradingDays(market: SimulatedMarket, now: number, count: number): string[] {
  const days = [market.tradingDayAt(now)];
  for (let date = parseDay(days[0]!)!; days.length < count; ) {
    date = addDays(date, -1);
    if (market.sessionsOn(dayCode(date), market.products[0]!)) days.unshift(dayCode(date));
  }
  return days;
}
