import { expect, it } from 'vitest';
import { type ExecOrder, mergeExecOrder } from './exec-order';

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
