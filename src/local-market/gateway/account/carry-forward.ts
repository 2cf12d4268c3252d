import { addDays, dayCode, HOUR_MS, parseDay } from '@/shared-core/clock';
import type { SimulatedMarket } from '../../market/simulated-market';
import type { Future, Option, Outright } from '../contracts/contract';
import type { ContractList } from '../contracts/contract-list';
import type { Quotes } from '../contracts/quotes';
import { isDue } from '../exchange/exec-order';
import { balanceOf, openLedger } from '../exchange/funds';
import type { Account } from './account';
import { settleDay } from './settle-day';
import { writeStatement } from './statement';
import type { Valuation } from './valuation';

const STATEMENTS_KEPT = 60;

export interface SettlementTools {
  readonly market: SimulatedMarket;
  readonly contracts: ContractList;
  readonly quotes: Quotes;
  readonly valuation: Valuation;
}

/** Settles every day that has ended since the account was last looked at. An account never goes back. */
export function carryForward(account: Account, today: string, tools: SettlementTools): Account {
  let carried = account;
  while (carried.tradingDay < today) carried = settleAccount(carried, tools);
  return carried;
}

function settleAccount(account: Account, { market, contracts, quotes, valuation }: SettlementTools): Account {
  const day = account.tradingDay;
  // After the close and before the evening, every contract stands at its last price.
  const at = parseDay(day)! + 16 * HOUR_MS;
  const contractOf = (id: string) => contracts.getOutright(id, at, day);
  const settlementOf = (contract: Outright) => quotes.of(contract, at).last;
  const { holdings, exercises, profit } = settleDay(account.holdings, {
    day,
    contractOf,
    futureOf: ({ series }: Option) => contractOf(series.underlying.code) as Future,
    settlementOf,
    declarations: account.execOrders.filter(isDue),
  });
  const settled: Account = {
    ...account,
    tradingDay: nextTradingDay(market, day),
    ledger: openLedger(balanceOf(account.ledger, profit)),
    holdings,
    orders: [],
    trades: [],
    execOrders: [],
    autoOrders: [],
    orderCounts: {},
  };
  const { claims, funds } = valuation.of(settled, at);
  const { margin } = claims;
  const facts = { day, account, holdings, exercises, profit, margin, funds, contractOf, settlementOf };
  const statements = Object.entries({ ...account.statements, [day]: writeStatement(facts) });
  return { ...settled, statements: Object.fromEntries(statements.slice(-STATEMENTS_KEPT)) };
}

function nextTradingDay(market: SimulatedMarket, day: string): string {
  let date = parseDay(day)!;
  do date = addDays(date, 1);
  while (!market.sessionsOn(dayCode(date), market.products[0]!));
  return dayCode(date);
}

/**
 * The clock may stand earlier than when the account was last used. What it has not seen yet has not happened;
 * positions and money stay, as nobody could tell what they were.
 */
export function dropLaterRecords(account: Account, now: number, today: string): Account {
  const hasHappened = (tradingDay: string, time: number) => tradingDay === today && time <= now;
  return {
    ...account,
    orders: account.orders.filter((order) => hasHappened(order.tradingDay, order.updatedAt)),
    trades: account.trades.filter((trade) => hasHappened(trade.tradingDay, trade.time)),
    execOrders: account.execOrders.filter((order) => hasHappened(order.tradingDay, order.insertedAt)),
    transfers: account.transfers.filter(({ time }) => time <= now),
  };
}
