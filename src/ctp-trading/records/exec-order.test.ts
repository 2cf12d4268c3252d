import { expect, it } from 'vitest';
import { type ExecOrder, findExecOrder, mergeExecOrder } from './exec-order';

const declared = (execResult: string, execOrderSysId = '7') =>
  ({ execOrderSysId, exchangeId: 'DCE', execResult }) as ExecOrder;

it.each([
  ['NO_EXEC', 'CANCELED', 'CANCELED'],
  ['CANCELED', 'NO_EXEC', 'CANCELED'],
  ['OK', 'UNKNOWN', 'OK'],
  ['UNKNOWN', 'NO_EXEC', 'NO_EXEC'],
])('an exercise that reads %s, then %s, stands as %s', (before, after, expected) => {
  const { list } = mergeExecOrder([declared('NO_EXEC', '6'), declared(before)], declared(after));
  expect(list.map(({ execResult }) => execResult)).toEqual(['NO_EXEC', expected]);
});

it.each([
  ['by its number, which another exchange may use too', { execOrderSysId: '7', exchangeId: 'SHFE' }],
  ['by its route, as long as it had no number', { execOrderSysId: '', exchangeId: 'SHFE' }],
])('finds an exercise again %s', (_case, asked) => {
  const route = { frontId: 1, sessionId: 2, execOrderRef: '3' };
  const orders = [declared('OK'), { ...declared('NO_EXEC'), ...route, exchangeId: 'SHFE' }];
  expect(findExecOrder(orders, { ...route, ...asked } as ExecOrder)?.exchangeId).toBe('SHFE');
});
