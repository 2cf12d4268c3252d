import { expect, it } from 'vitest';
import type { Direction } from '@/ctp-trading/vocabulary/directions';
import { Counter } from '../counter';
import { DEMO_TRADING_LOGIN } from '../demo-login';
import { ExecOrders, type ExecRequest } from '../desk/exec-orders';
import type { Holding } from '../exchange/holdings';
import { market } from '../testing/contracts';
import { openAccount } from './demo-account';

const hedgeFlag = 'SPECULATION';

const holding = (contractId: string, side: Direction, volume: number): Holding => {
  const lots = [{ volume, openPrice: 40, basis: 40, isToday: false }];
  return { contractId, side, hedgeFlag, lots, revision: 1 };
};

const openBroker = (tradingDay: string, now: () => number, holdings: readonly Holding[]) => {
  const counter = new Counter({
    market,
    now,
    account: { ...openAccount(tradingDay, DEMO_TRADING_LOGIN), holdings },
    save: () => {},
    reports: { order: () => {}, trade: () => {}, cancelRejected: () => {} },
  });
  const execOrders = new ExecOrders(counter);
  const declare = (contractId: string, action: ExecRequest['action']) => {
    const terms = { contractId, hedgeFlag, volume: 1, side: 'LONG', offset: 'CLOSE', action } as const;
    const flags = { clientExecOrderId: '', reservePositionFlag: 'RESERVE', closeFlag: 'NOT_TO_CLOSE' };
    return execOrders.submit({ ...terms, ...flags }, { frontId: 1, sessionId: 1 });
  };
  return { counter, execOrders, declare };
};

it('exercises index options by what they are worth at the close, and says so in the statement', () => {
  let now = Date.parse('2026-12-18T10:05:00+08:00');
  const holdings = [
    holding('IO2612-C-4350', 'LONG', 2),
    holding('IO2612-P-4350', 'LONG', 1),
    holding('IO2612-P-4400', 'SHORT', 3),
    holding('IF2701', 'LONG', 1),
  ];
  const { counter, execOrders, declare } = openBroker('20261218', () => now, holdings);
  // The index stands at 4362.4 and falls to 4314.6.
  expect(declare('IO2612-P-4350', 'EXEC')).toMatchObject({ message: 'CTP:虚值期权不能行权' });
  expect(declare('IO2612-C-4350', 'EXEC')).toMatchObject({ status: 'DECLARED' });
  now = Date.parse('2026-12-18T15:31:00+08:00');
  expect(execOrders.workOffDeclarations(() => undefined)).toMatchObject([{ status: 'CANCELED' }]);

  now = Date.parse('2026-12-18T20:55:00+08:00');
  counter.turnDay();
  const { funds, claims } = counter.value();
  const lines = counter.account.statements['20261218']!.split('\n').map((line) => line.split(/[\s|]+/));
  expect(lines.filter(([id]) => id && /^I[OF]/.test(id))).toEqual([
    ['IO2612-P-4350', '行权', '1', '4350', '3540'],
    ['IO2612-P-4400', '履约', '3', '4400', '-25620'],
    ['IF2701', '多', '1', '40', '4301'],
  ]);
  const amountOf = (item: string) => Number(lines.find(([name]) => name === item)?.at(-1));
  expect(['客户权益', '保证金占用', '可用资金'].map(amountOf)).toEqual([
    funds.balance,
    claims.margin,
    funds.available,
  ]);
});

it.each([
  ['2026-12-15T14:55', '20261215', { message: 'CTP:未到到期日，不能弃权' }],
  // The last trading day begins with the night before it.
  ['2026-12-15T21:05', '20261216', { status: 'DECLARED' }],
])('lets nobody give up an option before its last trading day: %s', (time, tradingDay, expected) => {
  const now = Date.parse(`${time}:00+08:00`);
  const { declare } = openBroker(tradingDay, () => now, [holding('m2701-C-2900', 'LONG', 1)]);
  expect(declare('m2701-C-2900', 'ABANDON')).toMatchObject(expected);
});
