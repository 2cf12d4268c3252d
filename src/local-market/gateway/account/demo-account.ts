import { addDays, dayCode, HOUR_MS, MINUTE_MS, parseDay } from '@/shared-core/clock';
import type { SimulatedMarket } from '../../market/simulated-market';
import { Counter } from '../counter';
import { DEMO_TRADING_LOGIN, type TradingLogin } from '../demo-login';
import { openLedger } from '../exchange/funds';
import { ACCOUNT_LAYOUT, type Account } from './account';
import { DEEDS, type Deed } from './demo-deeds';
import { sealSecret } from './secrets';

const FIRST_DEPOSIT = 2_000_000;

/** When an evening session begins that counts for the next day. */
const EVENING = 21;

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

/**
 * A new account with a past: its deals are made on the simulated market at their own time, so that positions,
 * money and statements are what they would be.
 */
export function openDemoAccount(market: SimulatedMarket, now: number): Account {
  const days = lastTradingDays(market, now, 2 + Math.max(...DEEDS.map(({ daysAgo }) => daysAgo)));
  let at = parseDay(days[1]!)! + 9 * HOUR_MS;
  const counter = new Counter({
    market,
    now: () => at,
    account: openAccount(days[1]!, DEMO_TRADING_LOGIN),
    save: () => {},
    reports: { order: () => {}, trade: () => {}, cancelRejected: () => {} },
  });
  for (const deed of DEEDS) {
    at = timeOf(deed, days);
    if (at > now) break;
    counter.turnDay();
    deed.act(counter);
  }
  at = now;
  counter.turnDay();
  return counter.account;
}

function timeOf({ daysAgo, time }: Deed, days: readonly string[]): number {
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  const day = days.at(hours >= EVENING ? -2 - daysAgo : -1 - daysAgo)!;
  return parseDay(day)! + hours * HOUR_MS + minutes * MINUTE_MS;
}

/** With money, and nothing else yet. */
export function openAccount(tradingDay: string, login: TradingLogin): Account {
  const { userId, investorName, password, fundPassword, bankPassword } = login;
  return {
    layout: ACCOUNT_LAYOUT,
    userId,
    investorName,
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
