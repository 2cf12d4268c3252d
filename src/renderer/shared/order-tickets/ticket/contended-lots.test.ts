import { expect, it } from 'vitest';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import type { Order } from '@/ctp-trading/records/order';
import type { Position } from '@/ctp-trading/records/position';
import type { ConditionalOrderInput } from '@/ctp-trading/requests/conditional-order';
import { DEFAULT_TRADING_STATE } from '@/ctp-trading/state/trading-state';
import { sampleOrder, samplePosition } from '@/ctp-trading/testing/sample-records';
import { describeLotsLeftOut } from './added-lots';
import {
  describeBatchStops,
  describeExerciseRivals,
  describeHeldLots,
  describeLockUndoing,
  describeMissingLots,
  describeRivalStops,
} from './contended-lots';
import {
  countOpenedLots,
  describeForcedOpening,
  describeTicketOpenings,
  describeUntouchedLots,
} from './contended-ticket';
import type { OrderTicketDraft } from './ticket-draft';
import { describeStarvedStops, describeTicketStops } from './ticket-stops';

const STOP = {
  instrumentId: 'rb2610',
  exchangeId: 'SHFE',
  side: 'SELL_STP',
  hedgeFlag: 'SPECULATION',
  offset: 'CLOSETODAY',
  volume: 3,
} as ConditionalOrderInput;
const TAKE_PROFIT: Partial<Order> = {
  instrumentId: 'rb2610',
  exchangeId: 'SHFE',
  hedgeFlag: 'SPECULATION',
  status: 'SUBMITTED',
  direction: 'SHORT',
  offset: 'CLOSETODAY',
  volume: 4,
  volumeTraded: 0,
};

it.each<[string, Partial<Order>, Partial<ConditionalOrderInput>, string | undefined]>([
  ['all lots', {}, {}, '占用了 4 手'],
  ['some of them', { volumeTraded: 2 }, {}, '占用了 2 手'],
  ['fewer than are left over', { volume: 1 }, {}, undefined],
  ['lots of another kind', { offset: 'CLOSEYESTERDAY' }, {}, undefined],
  ['nothing any more', { status: 'CANCELED' }, {}, undefined],
  ['the other direction', { direction: 'LONG' }, {}, undefined],
  ['lots of another flag', { hedgeFlag: 'HEDGE' }, {}, undefined],
  ['no lots: it opens', { offset: 'OPEN' }, { offset: 'CLOSEYESTERDAY' }, undefined],
  ['lots that the stop leaves alone: it opens', {}, { offset: 'OPEN' }, undefined],
])('a stop whose position an order to close holds: %s', (_case, order, stop, text) => {
  const told = describeHeldLots({ ...STOP, ...stop }, { today: 4, earlier: 5 }, [
    sampleOrder({ ...TAKE_PROFIT, ...order }),
  ]);
  expect(told).toEqual(text && expect.stringContaining(text));
});

it.each<[Partial<ConditionalOrder>, boolean]>([
  [{}, true],
  [{ enabled: false }, false],
  [{ status: 'TRIGGERED' }, false],
  [{ side: 'BUY_STP' }, false],
  [{ offset: 'OPEN' }, false],
  [{ instrumentId: 'rb2611' }, false],
])('an order to close warns of a stop with %o: %s', (fields, isTold) => {
  const stop = { ...STOP, status: 'WAITING', enabled: true, ...fields } as ConditionalOrder;
  const legs = [{ instrumentId: 'rb2610', side: 'sell', ratioQuantity: 1 }];
  const ticket = { closeOnlyOffsets: true, quantity: 4, legs };
  const positions = { a: samplePosition({ position: 4, todayPosition: 4, ydPosition: 0 }) };
  const state = { ...DEFAULT_TRADING_STATE, conditionalOrders: [stop], positions };
  expect(describeTicketStops(ticket as unknown as OrderTicketDraft, state) !== undefined).toBe(isTold);
});

it.each<[string, Partial<OrderTicketDraft>, number, boolean]>([
  ['closes', { offset: 'CLOSETODAY' }, 4, true],
  ['leaves the stop enough lots', { offset: 'CLOSETODAY' }, 5, false],
  ['opens', { offset: 'OPEN' }, 4, false],
  ['closes first', { offset: 'OPEN', openCloseMode: 'AUTO_TODAY_FIRST' }, 4, true],
  ['finds nothing to close', { offset: 'OPEN', openCloseMode: 'AUTO_TODAY_FIRST' }, 0, false],
])('a sale that %s says whether a stop outlives it', (_case, terms, position, isTold) => {
  const stop = { ...STOP, status: 'WAITING', enabled: true } as ConditionalOrder;
  const positions = { a: samplePosition({ position, todayPosition: position, ydPosition: 0 }) };
  const state = { ...DEFAULT_TRADING_STATE, conditionalOrders: [stop], positions };
  const ticket = {
    ...{ ...terms, quantity: 2 },
    legs: [{ instrumentId: 'rb2610', side: 'sell', ratioQuantity: 1 }],
  } as unknown as OrderTicketDraft;
  expect(describeTicketStops(ticket, state) !== undefined).toBe(isTold);
});

it.each([
  ['too few lots', [1, 1], 'CLOSETODAY', true],
  ['enough', [1], 'CLOSETODAY', false],
  ['those of its own kind', [1, 1], 'CLOSEYESTERDAY', false],
] as const)('a batch says whether it leaves a stop %s', (_case, volumes, offset, isTold) => {
  const stop = { ...STOP, status: 'WAITING', enabled: true } as ConditionalOrder;
  const positions = { a: samplePosition({ position: 8, todayPosition: 4, ydPosition: 4 }) };
  const state = { ...DEFAULT_TRADING_STATE, conditionalOrders: [stop], positions };
  const closed = volumes.map((volume) => ({ ...STOP, offset, volume }));
  expect(describeBatchStops(closed, state) !== undefined).toBe(isTold);
});

it.each<[string, number, Partial<Order>, Partial<OrderTicketDraft>, string | undefined]>([
  ['all lots', 3, { volume: 10 }, {}, '占用了 10 手，此委托将开仓 3 手'],
  ['some of them', 8, { volume: 5 }, {}, '占用了 5 手，此委托将开仓 3 手'],
  ['fewer than are left over', 5, { volume: 5 }, {}, undefined],
  ['none: it would open as many anyway', 12, { status: 'FILLED' }, {}, undefined],
  ['all lots, where it closes alone', 3, { volume: 10 }, { closeOnlyOffsets: true }, undefined],
  ['all lots, where it opens anyway', 3, { volume: 10 }, { openCloseMode: undefined }, undefined],
  ['all lots, but of another flag', 3, { volume: 10 }, { hedgeFlag: 'HEDGE' }, undefined],
])('a sale that shall close first, while an order holds %s', (_case, quantity, held, terms, text) => {
  const positions = { a: samplePosition({ position: 10, todayPosition: 4, ydPosition: 6 }) };
  const orders = [sampleOrder({ ...TAKE_PROFIT, ...held })];
  const ticket = {
    ...{ quantity, offset: 'OPEN', openCloseMode: 'AUTO_TODAY_FIRST' },
    legs: [{ instrumentId: 'rb2610', side: 'sell' }],
    ...terms,
  } as unknown as OrderTicketDraft;
  const told = describeForcedOpening(ticket, { ...DEFAULT_TRADING_STATE, positions, orders });
  expect(told).toEqual(text && expect.stringContaining(text));
});

it.each<[string, number, number, boolean, string | undefined]>([
  ['all are gone', 0, 0, true, '可平持仓已减少，此委托将开仓 3 手'],
  ['too few are left', 2, 0, true, '可平持仓已减少，此委托将开仓 1 手'],
  ['an order holds what is left', 4, 4, true, '未成交的平仓委托占用了 4 手，此委托将开仓 3 手'],
  ['enough are left', 3, 0, true, undefined],
  ['nobody knows what is left', 0, 0, false, undefined],
])(
  'a sale opened to close some of ten lots says what it will do when %s',
  (_case, left, held, isKnown, text) => {
    const holding = (position: number) => ({
      a: samplePosition({ position, todayPosition: 0, ydPosition: position }),
    });
    const ticket = {
      ...{ quantity: 3, offset: 'OPEN', openCloseMode: 'AUTO_TODAY_FIRST' },
      legs: [{ instrumentId: 'rb2610', side: 'sell' }],
      opened: { positions: holding(10), quantity: 1 },
    } as unknown as OrderTicketDraft;
    const state = {
      ...DEFAULT_TRADING_STATE,
      isLoggedIn: isKnown,
      positions: left > 0 ? holding(left) : {},
      orders: [sampleOrder({ ...TAKE_PROFIT, volume: held })],
    };
    expect(describeForcedOpening(ticket, state)).toBe(text);
    // Whoever had no position means to open one, unless an order holds what has come since.
    const unheld = { ...ticket, opened: { positions: {}, quantity: 1 } };
    expect(describeForcedOpening(unheld, state)).toBe(held > 0 ? text : undefined);
  },
);

it.each<[string, Partial<OrderTicketDraft>, Partial<Position>, boolean]>([
  ['more lots of that position', {}, { position: 12 }, true],
  ['lots on the other side', {}, { posDirection: 'SHORT', position: 2 }, true],
  ['fewer', {}, { position: 8 }, false],
  ['another contract', {}, { instrumentId: 'rb2611' }, false],
  ['lots of another flag', {}, { hedgeFlag: 'HEDGE' }, false],
  ['lots for which it has been raised', { quantity: 12 }, { position: 12 }, false],
  ['lots beside those that it leaves anyway', { quantity: 4 }, { position: 12 }, false],
  ['lots, though it may open', { closeOnlyOffsets: undefined }, { position: 12 }, false],
])('a ticket opened to close ten lots, beside which have come %s', (_case, terms, come, isTold) => {
  const held = samplePosition({ position: 10 });
  const ticket = {
    ...{ closeOnlyOffsets: true, quantity: 10, hedgeFlag: 'SPECULATION' },
    legs: [{ instrumentId: 'rb2610', side: 'sell' }],
    opened: { positions: { a: held }, quantity: 10 },
    ...terms,
  } as unknown as OrderTicketDraft;
  const told = describeLotsLeftOut(ticket, { positions: { now: { ...held, ...come } } });
  expect(told).toBe(isTold ? '持仓已增加，新增部分不在其中：rb2610' : undefined);
});

it.each<[string, Partial<OrderTicketDraft>, 'LONG' | 'SHORT' | 'both', boolean]>([
  ['opens beside it', {}, 'LONG', true],
  ['adds to it', {}, 'SHORT', false],
  ['opens where both sides are held', {}, 'both', false],
  ['closes it', { offset: 'CLOSE' }, 'LONG', false],
  ['closes it first', { openCloseMode: 'AUTO_TODAY_FIRST' }, 'LONG', false],
  ['takes the place of one that was told of it', { replaceCancelInput: {} as never }, 'LONG', false],
  ['has another flag', { hedgeFlag: 'HEDGE' }, 'LONG', false],
])('a sale says that it leaves a position alone when it %s', (_case, terms, held, isTold) => {
  const sides = held === 'both' ? (['LONG', 'SHORT'] as const) : [held];
  const positions = Object.fromEntries(
    sides.map((posDirection) => [
      posDirection,
      samplePosition({ posDirection, todayPosition: 1, ydPosition: 0 }),
    ]),
  );
  const legs = [{ instrumentId: 'rb2610', side: 'sell' }];
  const ticket = { offset: 'OPEN', legs, ...terms } as unknown as OrderTicketDraft;
  const told = describeUntouchedLots(ticket, { ...DEFAULT_TRADING_STATE, positions });
  expect(told).toBe(isTold ? '已有 rb2610 买仓 1 手：此委托是开仓，不会平掉' : undefined);
});

it.each<[string, number, Partial<OrderTicketDraft>, number | undefined]>([
  ['fewer lots than are free', 6, {}, 0],
  ['more', 9, {}, 2],
  ['lots, and closes alone', 9, { closeOnlyOffsets: true }, undefined],
  ['lots, and opens anyway', 9, { openCloseMode: undefined }, undefined],
])('knows what a sale opens that shall close first and is for %s', (_case, quantity, terms, opened) => {
  const positions = { a: samplePosition({ position: 10, todayPosition: 4, ydPosition: 6 }) };
  const orders = [sampleOrder({ ...TAKE_PROFIT, volume: 3 })];
  const ticket = {
    ...{ quantity, offset: 'OPEN', openCloseMode: 'AUTO_TODAY_FIRST' },
    legs: [{ instrumentId: 'rb2610', side: 'sell', ratioQuantity: 1 }],
    ...terms,
  } as unknown as OrderTicketDraft;
  expect(countOpenedLots(ticket, { ...DEFAULT_TRADING_STATE, positions, orders })).toBe(opened);
});

it.each<[string, Partial<Order>, Partial<OrderTicketDraft>, boolean]>([
  ['an order that opens again', {}, {}, true],
  ['one on the other side', { direction: 'LONG' }, {}, true],
  ['one that is gone', { status: 'CANCELED' }, {}, false],
  ['one for another flag', { hedgeFlag: 'HEDGE' }, {}, false],
  ['one that closes', { offset: 'CLOSE' }, {}, false],
  ['one beside which it opens itself', {}, { offset: 'OPEN' }, false],
])('a ticket that closes names %s', (_case, order, terms, isTold) => {
  const orders = [sampleOrder({ ...TAKE_PROFIT, offset: 'OPEN', volume: 10, ...order })];
  const legs = [{ instrumentId: 'rb2610', side: 'sell' }];
  const ticket = { offset: 'CLOSETODAY', legs, ...terms } as unknown as OrderTicketDraft;
  const told = describeTicketOpenings(ticket, { ...DEFAULT_TRADING_STATE, orders });
  expect(told).toBe(isTold ? 'rb2610 有未成交的开仓委托 10 手，成交后会产生新持仓' : undefined);
});

it.each([
  ['buy', 0, true],
  ['buy', 9, false],
  ['sell', 0, false],
] as const)(
  'an order that opens warns of a stop left from earlier: %s with %d lots held',
  (side, held, isTold) => {
    const stop = { ...STOP, status: 'WAITING', enabled: true } as ConditionalOrder;
    const position = samplePosition({ todayPosition: held, ydPosition: 0, position: held });
    const state = {
      ...DEFAULT_TRADING_STATE,
      isLoggedIn: true,
      isInitializing: false,
      conditionalOrders: [stop],
      positions: { a: position },
    };
    // The second leg of a spread.
    const legs = [
      { instrumentId: 'rb2611', side: 'sell' },
      { instrumentId: 'rb2610', side },
    ];
    const ticket = { offset: 'OPEN', legs } as unknown as OrderTicketDraft;
    expect(describeTicketStops(ticket, state) !== undefined).toBe(isTold);
  },
);

it.each<[string, Partial<ConditionalOrder>, number, string]>([
  ['enough lots', {}, 2, '它会平掉新开的手数'],
  ['too few', {}, 1, '新开的手数不受保护'],
  ['none of the day before', { offset: 'CLOSE' }, 2, '新开的手数不受保护'],
])('a purchase beside one lot says whether it brings a waiting stop %s', (_case, fields, quantity, text) => {
  const stop = { ...STOP, status: 'WAITING', enabled: true, ...fields } as ConditionalOrder;
  const positions = { a: samplePosition({ position: 1, todayPosition: 1, ydPosition: 0 }) };
  const state = { ...DEFAULT_TRADING_STATE, isLoggedIn: true, conditionalOrders: [stop], positions };
  const legs = [{ instrumentId: 'rb2610', side: 'buy', ratioQuantity: 1 }];
  const ticket = { offset: 'OPEN', quantity, legs } as unknown as OrderTicketDraft;
  expect(describeTicketStops(ticket, state)).toContain(text);
});

it.each<[string, Partial<ConditionalOrder>, boolean]>([
  ['too many for the position', {}, true],
  ['few enough', { volume: 1 }, false],
  ['of the other kind', { offset: 'CLOSEYESTERDAY' }, false],
  ['that are not watched', { enabled: false }, false],
  ['that it replaces', { conditionalId: 'own' }, false],
])('a stop beside another one, with lots %s', (_case, fields, isTold) => {
  const rival = { ...STOP, status: 'WAITING', enabled: true, volume: 2, ...fields } as ConditionalOrder;
  const told = describeRivalStops(STOP, { today: 4, earlier: 5 }, [rival], 'own');
  expect(told !== undefined).toBe(isTold);
});

it.each<[string, Partial<ConditionalOrder>, { todayPosition: number; position: number }, boolean]>([
  ['all its lots', {}, { todayPosition: 3, position: 7 }, false],
  ['fewer, after some were closed by hand', {}, { todayPosition: 2, position: 6 }, true],
  ['lots of the day before alone', {}, { todayPosition: 0, position: 7 }, true],
  ['no lots, but opens', { offset: 'OPEN' }, { todayPosition: 0, position: 0 }, false],
  ['no lots, but is done', { status: 'TRIGGERED' }, { todayPosition: 0, position: 0 }, false],
])('a waiting stop finds %s', (_case, fields, held, isTold) => {
  const stop = { ...STOP, status: 'WAITING', enabled: true, ...fields } as ConditionalOrder;
  const positions = { a: samplePosition({ ...held, ydPosition: held.position - held.todayPosition }) };
  const state = { ...DEFAULT_TRADING_STATE, isLoggedIn: true, positions };
  expect(describeMissingLots(stop, state) !== undefined).toBe(isTold);
  // Nobody knows the positions yet.
  const health = { ...state.health, outdated: ['positions'] as const };
  for (const unsure of [{ isInitializing: true }, { health }]) {
    expect(describeMissingLots(stop, { ...state, ...unsure })).toBeUndefined();
  }
});

it('names what would undo a lock, on both sides of the contract', () => {
  const held = { instrumentId: 'rb2610', exchangeId: 'SHFE', hedgeFlag: 'SPECULATION' };
  const stop = { ...STOP, status: 'WAITING', enabled: true, volume: 10 } as ConditionalOrder;
  const state = {
    ...DEFAULT_TRADING_STATE,
    conditionalOrders: [stop, { ...stop, enabled: false }],
    orders: [sampleOrder({ ...TAKE_PROFIT, direction: 'LONG', volume: 10 })],
  };
  expect(describeLockUndoing([held], state)).toBe('已有条件单 10 手、平仓委托 10 手：成交后锁仓不再平衡');
  expect(describeLockUndoing([held], { ...state, orders: [] })).toContain('已有条件单 10 手：');
  expect(describeLockUndoing([{ ...held, instrumentId: 'rb2611' }], state)).toBeUndefined();
  const opening = sampleOrder({ ...TAKE_PROFIT, offset: 'OPEN', volume: 10, volumeTraded: 3 });
  expect(describeLockUndoing([held], { ...state, orders: [opening] })).toContain('、开仓委托 7 手：');
  const onSpread = sampleOrder({ ...TAKE_PROFIT, instrumentId: 'SP rb2605&rb2610', offset: 'CLOSE' });
  expect(describeLockUndoing([held, held], { ...state, orders: [onSpread] })).toContain('、平仓委托 4 手：');
});

it.each<[string, object, boolean]>([
  ['a stop', { conditionalOrders: [{ ...STOP, status: 'WAITING', enabled: true }] }, true],
  ['an order to close', { orders: [sampleOrder(TAKE_PROFIT)] }, true],
  ['an order for other lots', { orders: [sampleOrder({ ...TAKE_PROFIT, offset: 'CLOSEYESTERDAY' })] }, false],
])('%s beside an exercise may leave it no lots: %s', (_case, fields, isTold) => {
  const exercised = { ...STOP, hedgeFlag: 'SPECULATION' };
  expect(describeExerciseRivals(exercised, { ...DEFAULT_TRADING_STATE, ...fields }) !== undefined).toBe(
    isTold,
  );
});

it.each<[string, Partial<OrderTicketDraft>, Partial<ConditionalOrder>, boolean, heldByAnother?: number]>([
  ['for all lots', {}, {}, true],
  ['for lots that the stop leaves', { quantity: 3 }, {}, false],
  ['for so many that too few are left', { quantity: 4 }, {}, true],
  ['of the other kind first', { quantity: 4, openCloseMode: 'AUTO_YESTERDAY_FIRST' }, {}, false],
  ["at the other side's price", { priceMode: 'opponent' }, {}, false],
  ['that never waits', { timeInForce: 'FAK' }, {}, false],
  ['beside a stop for more lots than there are', {}, { volume: 5 }, false],
  ['beside a stop that is not watched', {}, { enabled: false }, false],
  ['for lots that the stop leaves, where another order holds one', { quantity: 3 }, {}, true, 1],
  ['of another flag', { hedgeFlag: 'HEDGE' }, {}, false],
  ['in the place of an order that holds them already', { replaceCancelInput: {} as never }, {}, false],
])('a take-profit %s takes the lots of a stop-loss', (_case, terms, fields, isTold, heldByAnother = 0) => {
  // Four lots of today, five from before; the stop closes one of the former.
  const stop = { ...STOP, status: 'WAITING', enabled: true, volume: 1, ...fields } as ConditionalOrder;
  const positions = { a: samplePosition({ position: 9, todayPosition: 4, ydPosition: 5 }) };
  const state = {
    ...DEFAULT_TRADING_STATE,
    ...{ isLoggedIn: true, conditionalOrders: [stop], positions },
    orders: [sampleOrder({ ...TAKE_PROFIT, volume: heldByAnother })],
  };
  const ticket = {
    closeOnlyOffsets: true,
    openCloseMode: 'AUTO_TODAY_FIRST',
    quantity: 9,
    hedgeFlag: 'SPECULATION',
    legs: [{ instrumentId: 'rb2610', side: 'sell', ratioQuantity: 1 }],
    ...terms,
  } as unknown as OrderTicketDraft;
  expect(describeStarvedStops(ticket, state) !== undefined).toBe(isTold);
  const orders = [sampleOrder(TAKE_PROFIT)];
  expect(describeMissingLots(stop, { ...state, orders }) !== undefined).toBe(stop.enabled);
});

it.each<[string, Partial<OrderTicketDraft>, boolean]>([
  ['by the gateway', { closeOnlyOffsets: false }, true],
  ['as it names them', {}, false],
])(
  'an order whose lots of today another one holds takes earlier ones when it is parted %s',
  (_case, terms, isTold) => {
    const fields = { status: 'WAITING', enabled: true, offset: 'CLOSEYESTERDAY', volume: 5 } as const;
    const positions = { a: samplePosition({ position: 9, todayPosition: 4, ydPosition: 5 }) };
    const state = {
      ...DEFAULT_TRADING_STATE,
      ...{ isLoggedIn: true, positions, orders: [sampleOrder(TAKE_PROFIT)] },
      conditionalOrders: [{ ...STOP, ...fields } as ConditionalOrder],
    };
    const legs = [{ instrumentId: 'rb2610', side: 'sell', ratioQuantity: 1 }];
    const ticket = {
      ...{ closeOnlyOffsets: true, openCloseMode: 'AUTO_TODAY_FIRST', quantity: 4, legs },
      ...terms,
    } as unknown as OrderTicketDraft;
    expect(describeStarvedStops(ticket, state) !== undefined).toBe(isTold);
  },
);

it.each([
  ['rb2610', 'sell', true],
  ['rb2610', 'buy', false],
  ['rb2701', 'buy', true],
] as const)(
  'a sale or purchase that closes a combination takes the lots of a stop on %s: %s, %s',
  (id, side, isTold) => {
    const fields = {
      instrumentId: id,
      exchangeId: 'DCE',
      offset: 'CLOSE',
      status: 'WAITING',
      enabled: true,
    } as const;
    const position = samplePosition({ instrumentId: id, position: 4, todayPosition: 0, ydPosition: 4 });
    const state = {
      ...DEFAULT_TRADING_STATE,
      ...{ isLoggedIn: true, positions: { a: position } },
      conditionalOrders: [{ ...STOP, ...fields } as ConditionalOrder],
    };
    const legs = [{ instrumentId: 'SP rb2610&rb2701', side, ratioQuantity: 2 }];
    const ticket = { offset: 'CLOSE', quantity: 1, legs } as unknown as OrderTicketDraft;
    expect(describeStarvedStops(ticket, state) !== undefined).toBe(isTold);
  },
);

it.each([
  ['rb2610', 'SHORT', 2],
  ['rb2610', 'LONG', undefined],
  ['rb2701', 'LONG', 2],
] as const)(
  'an order on a combination holds the lots of its leg %s, sold or bought: %s',
  (id, direction, held) => {
    const order = sampleOrder({
      ...TAKE_PROFIT,
      ...{ instrumentId: 'SP rb2610&rb2701', direction: 'SHORT', offset: 'CLOSE', volume: 2 },
    });
    const side = direction === 'SHORT' ? 'SELL_STP' : 'BUY_STP';
    const stop = { ...STOP, instrumentId: id, exchangeId: 'DCE', offset: 'CLOSE', side, volume: 4 } as const;
    const told = describeHeldLots(stop, { today: 0, earlier: 4 }, [order]);
    expect(told).toEqual(held && expect.stringContaining(`占用了 ${held} 手`));
  },
);
