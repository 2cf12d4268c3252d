import { describe, expect, it, vi } from 'vitest';
import { findClosableLots } from '@/ctp-trading/orders/closable-lots';
import { sampleInstrument, samplePosition } from '@/ctp-trading/testing/sample-records';
import { leaveStoppedLots } from '../ticket/contended-lots';
import {
  createStopOrderForm,
  describeProtection,
  findStopOrderRefusal,
  limitVolume,
  type StopOrderForm,
  toConditionalOrderInput,
} from './stop-order-form';
import type { StopOrderRequest } from './stop-order-request';
import { submitStopOrder } from './submit-stop-order';

const request = (fields: Partial<StopOrderRequest> = {}): StopOrderRequest => ({
  id: '1',
  instrumentId: 'rb2610',
  exchangeId: 'SHFE',
  productClass: '1',
  tick: 1,
  side: 'SELL_STP',
  triggerPrice: 3400,
  volume: 5,
  offset: 'AUTO_TODAY_FIRST',
  hedgeFlag: 'SPECULATION',
  timeInForce: 'GFD',
  ...fields,
});
const LOTS = { today: 3, earlier: 4 };
const send = (fields: Partial<StopOrderRequest>, lots = LOTS, typed: Partial<StopOrderForm> = {}) => {
  const asked = request(fields);
  return toConditionalOrderInput({ ...createStopOrderForm(asked), ...typed }, asked, lots);
};

it.each<[string, Partial<StopOrderRequest>, typeof LOTS, string, number]>([
  ['today first', {}, LOTS, 'CLOSETODAY', 5],
  ['earlier first', { offset: 'AUTO_YESTERDAY_FIRST' }, LOTS, 'CLOSEYESTERDAY', 5],
  ['today first without any', {}, { today: 0, earlier: 4 }, 'CLOSEYESTERDAY', 5],
  ['a position protected', { closeOnlyOffsets: true }, LOTS, 'CLOSEYESTERDAY', 4],
  ['nothing to protect', { closeOnlyOffsets: true }, { today: 0, earlier: 0 }, 'CLOSETODAY', 5],
  ['opening where only closing goes', { closeOnlyOffsets: true, offset: 'OPEN' }, LOTS, 'CLOSE', 5],
  ['exchanges that close in one way', { exchangeId: 'DCE' }, LOTS, 'CLOSE', 5],
  ['combinations', { productClass: '3' }, LOTS, 'OPEN', 5],
  ['a choice of the user', { offset: 'CLOSEYESTERDAY' }, LOTS, 'CLOSEYESTERDAY', 5],
])('the gateway is told which lots to close: %s', (_case, fields, lots, offset, volume) => {
  expect(send(fields, lots)).toMatchObject({ offset, volume });
});

it.each<[string, [today: number, earlier: number], number, (readonly [string, number])[], string, number]>([
  ['the first of two', [5, 20], 25, [], 'CLOSEYESTERDAY', 20],
  ['the second of two', [5, 20], 25, [['CLOSEYESTERDAY', 20]], 'CLOSETODAY', 5],
  [
    'a third one, which is told of the others',
    [5, 20],
    26,
    [
      ['CLOSEYESTERDAY', 20],
      ['CLOSETODAY', 5],
    ],
    'CLOSEYESTERDAY',
    20,
  ],
  ['most of today', [18, 4], 22, [], 'CLOSETODAY', 18],
  ['the rest of them', [18, 4], 22, [['CLOSETODAY', 18]], 'CLOSEYESTERDAY', 4],
  ['a position whose other lots are locked', [5, 20], 20, [['CLOSEYESTERDAY', 20]], 'CLOSEYESTERDAY', 20],
  ['a few lots that the user has typed', [5, 20], 3, [['CLOSEYESTERDAY', 20]], 'CLOSETODAY', 3],
  ['lots whose old stop is too large by now', [5, 12], 17, [['CLOSEYESTERDAY', 20]], 'CLOSEYESTERDAY', 12],
])('a stop that protects %s', (_case, [today, earlier], volume, stopped, offset, sent) => {
  const asked = request({ closeOnlyOffsets: true, volume });
  const stops = stopped.map(
    ([kind, lots]) => ({ ...asked, offset: kind, volume: lots, status: 'WAITING', enabled: true }) as never,
  );
  const wanted = leaveStoppedLots(asked, { volume, lots: { today, earlier } }, stops);
  const form = { ...createStopOrderForm(asked), volume: wanted.volume };
  expect(toConditionalOrderInput(form, asked, wanted.lots)).toMatchObject({ offset, volume: sent });
});

it('says how many lots are protected, and when it is fewer than asked for', () => {
  expect(describeProtection(send({}), LOTS)).toMatchObject({ isShort: true });
  expect(describeProtection(send({ volume: 3 }), LOTS)).toMatchObject({ isShort: false });
  expect(describeProtection(send({ offset: 'OPEN' }), LOTS)?.text).toContain('不会平掉现有的 7 手');
  expect(describeProtection(send({ offset: 'OPEN' }), { today: 0, earlier: 0 })).toBeUndefined();
  expect(describeProtection(send({ offset: 'CLOSE' }), LOTS)).toMatchObject({ isShort: true });
  expect(describeProtection(send({ exchangeId: 'DCE' }), LOTS)).toMatchObject({ isShort: false });
  // Seven lots are held and five wanted, but no kind has five.
  const cut = send({ closeOnlyOffsets: true });
  expect(describeProtection(cut, LOTS, 5)).toMatchObject({
    isShort: true,
    text: expect.stringContaining('其余 1 手'),
  });
  const positions = { a: samplePosition(), b: samplePosition({ posDirection: 'SHORT', todayPosition: 9 }) };
  const spread = { combInstrumentId: 'SP lc2604&lc2605', exchangeId: 'GFEX', hedgeFlag: 'SPECULATION' };
  const prices = { useMargin: 0, openPrice: 1060, positionPrice: null, legVolumeMultiple: 1 };
  const positionCombines = [{ ...spread, ...prices, direction: 'SHORT', position: 2 } as const];
  const find = (side: 'SELL_STP' | 'BUY_STP', flag = 'SPECULATION', id = 'rb2610') =>
    findClosableLots({ positions, positionCombines }, id, side, flag);
  expect([find('SELL_STP'), find('BUY_STP').today]).toEqual([LOTS, 9]);
  // The exchange closes no lots of another flag.
  expect(find('SELL_STP', 'HEDGE')).toEqual({ today: 0, earlier: 0 });
  // A combination may be known by its details alone.
  const spreadLots = (['BUY_STP', 'SELL_STP'] as const).map(
    (side) => find(side, '', spread.combInstrumentId).earlier,
  );
  expect(spreadLots).toEqual([2, 0]);
});

it('is cut to the largest order of its contract, and says so', () => {
  const limit = (volume: number, fields: Partial<StopOrderRequest> = {}, maxLimitOrderVolume = 200) => {
    const asked = request({ volume, ...fields });
    const listed = sampleInstrument({ instrumentId: 'rb2610', exchangeId: 'SHFE', maxLimitOrderVolume });
    return limitVolume(createStopOrderForm(asked), asked, [listed]);
  };
  expect(limit(201)).toMatchObject({
    form: { volume: 200 },
    warning: 'RB 限价单单笔最大下单 200 手，当前委托 201 手，已限制为 200 手',
  });
  for (const { form, warning } of [limit(200), limit(201, { instrumentId: 'zz2610' })]) {
    expect([form.volume >= 200, warning]).toEqual([true, undefined]);
  }
});

it('follows the market at first, and keeps the limit of an order that has one', () => {
  expect(send({})).toMatchObject({ priceMode: 'opponent' });
  const limited = send({ conditionalId: 'c', limitPrice: 3390 });
  expect(limited).toMatchObject({ limitPrice: 3390 });
  expect(limited).not.toHaveProperty('priceMode');
});

describe('is kept back', () => {
  it.each<[Partial<StopOrderForm>, boolean]>([
    [{}, true],
    [{ triggerPrice: 350.5 }, false],
    [{ triggerPrice: -15 }, false],
    [{ volume: 1.5 }, false],
    [{ priceKind: 'limit', limitPrice: 0.5 }, false],
    [{ priceKind: 'follow', limitPrice: 0.5 }, true],
  ])('with %o: %s is fine', (typed, isFine) => {
    const form = { ...createStopOrderForm(request()), ...typed };
    expect(findStopOrderRefusal(form, request()) === undefined).toBe(isFine);
  });
});

it.each([
  [{ status: 'sent' }, 'success', '条件单已预埋'],
  [{ status: 'refused', reason: '超过上限' }, 'error', '条件单预埋失败'],
  [{ status: 'unknown', reason: '请以列表为准' }, 'warning', '条件单状态未知'],
] as const)('an answer %o is told as it is, and of which order', async (outcome, tone, title) => {
  const port = { createConditionalOrder: async () => outcome, updateConditionalOrder: async () => outcome };
  const description = expect.stringContaining('rb2610 跌破条件卖出 5手');
  expect(await submitStopOrder(send({}), undefined, port)).toMatchObject({ tone, title, description });
});

it('changes the order that there is, and makes no second one', async () => {
  const createConditionalOrder = vi.fn();
  const updateConditionalOrder = vi.fn(async () => ({ status: 'sent' }) as const);
  await submitStopOrder(send({}), 'c', { createConditionalOrder, updateConditionalOrder });
  expect(createConditionalOrder).not.toHaveBeenCalled();
  expect(updateConditionalOrder.mock.calls).toEqual([[{ ...send({}), conditionalId: 'c' }]]);
});
