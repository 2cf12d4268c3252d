import { describe, expect, it } from 'vitest';
import type { Order } from '@/ctp-trading/records/order';
import { sampleInstrument, sampleOrder } from '@/ctp-trading/testing/sample-records';
import { toCancelOrderInput } from '../sending/cancel-order';
import { createAmendOrderTicketDraft, createSingleOrderTicketDraft } from './single-ticket';
import { removeOrderTicketLeg, updateOrderTicketLeg, updateOrderTicketQuantity } from './ticket-changes';
import { checkTicket } from './ticket-checks';
import { type OrderTicketDraft, STRATEGY_TICKET_CAPABILITIES, type TicketLeg } from './ticket-draft';
import { createTicketReducer, openTicketState, type TicketAction, type TicketState } from './ticket-state';
import { describeTicket, opensPosition } from './ticket-summary';

const RULES = {
  instruments: [
    sampleInstrument({ maxLimitOrderVolume: 200 }),
    ...['C1', 'C2', 'C3'].map((instrumentId) =>
      sampleInstrument({ instrumentId, productClass: '2', optionsType: '1', maxLimitOrderVolume: 50 }),
    ),
  ],
};
const reduce = createTicketReducer(RULES);
const play = (ticket: OrderTicketDraft, ...actions: readonly TicketAction[]): TicketState =>
  actions.reduce(reduce, openTicketState(ticket, RULES));

const TERMS = { instrumentId: 'rb2610', exchangeId: 'SHFE', direction: 'LONG', offset: 'OPEN' } as const;
const single = (input = {}) =>
  createSingleOrderTicketDraft({
    accountName: '',
    instrumentName: '',
    input: { ...TERMS, price: 3500, volume: 2, ...input },
  });

describe('the ticket of a strategy', () => {
  const leg = (id: string, change: Partial<TicketLeg> = {}): TicketLeg => ({
    id,
    kind: 'option',
    sourceLegId: id,
    side: 'buy',
    instrumentId: id,
    exchangeId: 'SHFE',
    label: id,
    price: 10,
    priceStep: 0.5,
    ratioQuantity: 1,
    priceColumnKey: 'ask',
    ...change,
  });
  const picked = (...legs: TicketLeg[]): OrderTicketDraft => ({
    id: 'option-strategy',
    mode: 'strategy',
    title: '',
    quantity: 1,
    quantityPolicy: 'editable',
    legs,
    offset: 'OPEN',
    timeInForce: 'GFD',
    capabilities: STRATEGY_TICKET_CAPABILITIES,
  });
  const edited = (state: TicketState, change: (draft: OrderTicketDraft) => OrderTicketDraft) =>
    reduce(state, { type: 'edited', draft: change(state.draft) });
  const quotes = (...prices: [string, number][]) =>
    ({ type: 'quoted', priceByLegId: new Map(prices) }) satisfies TicketAction;
  const pricesOf = ({ draft }: TicketState) => draft.legs.map(({ id, price }) => [id, price]);

  const refusalOf = (state: TicketState, hasLiveQuotes = true) =>
    checkTicket(state.draft, {
      ...state,
      rules: RULES,
      hasLiveQuotes,
      initialPrice: 0,
      original: undefined,
    }).refusal;

  it('keeps a spread back of which one contract has ended, until that leg is taken out', () => {
    const isPriced = true;
    const state = play(picked(leg('C1', { isPriced, side: 'sell' }), leg('C0', { isPriced })));
    expect(refusalOf(state)).toBe('合约不存在：C0');
    const rest = edited(state, (draft) => removeOrderTicketLeg(draft, 'C0')!);
    expect(refusalOf(rest)).toBeUndefined();
  });

  it('waits until the market or the user has priced each leg', () => {
    const RB = { instrumentId: 'rb2610', priceStep: 1 };
    let state = play(picked(leg('a', RB), leg('b', RB)), quotes(['a', 12]));
    expect(refusalOf(state, true)).toBe('等待行情');
    expect(refusalOf(state, false)).toBe('行情已中断，请自行填写价格');
    state = edited(state, (draft) => updateOrderTicketLeg(draft, 'b', { price: 11 }));
    expect(refusalOf(state, false)).toBeUndefined();
  });

  it('takes the first price of the market for each leg, and no later one', () => {
    const state = play(picked(leg('C1'), leg('C2')), quotes(['C1', 12.2]), quotes(['C1', 99], ['C2', 7]));
    expect(pricesOf(state)).toEqual([
      ['C1', 12],
      ['C2', 7],
    ]);
  });

  it('leaves a price alone that was typed before the first quote', () => {
    const typed = edited(play(picked(leg('C1'))), (draft) => updateOrderTicketLeg(draft, 'C1', { price: 8 }));
    expect(pricesOf(reduce(typed, quotes(['C1', 12])))).toEqual([['C1', 8]]);
  });

  it('follows the legs that are picked, and keeps what was settled in it', () => {
    let state = play(picked(leg('C1'), leg('C2')), quotes(['C1', 12]));
    state = edited(state, (draft) => updateOrderTicketQuantity(draft, 3));
    state = edited(state, (draft) => updateOrderTicketLeg(draft, 'C1', { ratioQuantity: 2 }));
    state = edited(state, (draft) => ({ ...draft, legs: draft.legs.slice(0, 1) }));
    state = reduce(state, {
      type: 'given',
      ticket: picked(leg('C1'), leg('C2'), leg('C3', { side: 'sell' })),
    });
    expect(state.draft).toMatchObject({
      quantity: 3,
      legs: [{ id: 'C1', price: 12, ratioQuantity: 2 }, { id: 'C3' }],
    });
    // The other side of the same contract is another order.
    state = reduce(state, { type: 'given', ticket: picked(leg('C1', { side: 'sell', price: 9 })) });
    expect(state.draft.legs).toMatchObject([{ side: 'sell', price: 9, ratioQuantity: 1 }]);
  });
});

describe('the ticket of an amendment', () => {
  const order = sampleOrder({ volume: 10, volumeTraded: 4, status: 'PART_FILLED' });
  const amend = createAmendOrderTicketDraft({
    accountName: '',
    instrumentName: '',
    remainingVolume: 6,
    tradedVolume: 4,
    input: { ...TERMS, price: 3500, volume: 6 },
    replaceCancelInput: toCancelOrderInput(order),
  });
  const report = (volumeTraded: number, change: Partial<Order> = {}): TicketAction => ({
    type: 'original-reported',
    order: { ...order, volumeTraded, ...change },
  });
  const check = (state: TicketState, original: Order | undefined = order) =>
    checkTicket(state.draft, { ...state, rules: RULES, hasLiveQuotes: true, initialPrice: 3500, original });

  it('asks for less by what the order gets while the user is thinking', () => {
    let state = play(amend, report(4), report(6));
    expect(state.draft.quantity).toBe(4);
    state = reduce(state, { type: 'edited', draft: updateOrderTicketQuantity(state.draft, 8) });
    // A report that comes twice, or late, takes nothing off.
    state = [report(7), report(7), report(6)].reduce(reduce, state);
    expect(state.draft).toMatchObject({ quantity: 7, replacedTradedVolume: 7 });
  });

  it('has the quantity settled anew when the order has got all that was wanted', () => {
    let state = play({ ...amend, quantity: 1 }, report(6), { type: 'checked' });
    expect(check(state).refusal).toBe('原委托已成交到所填数量，请重新填写');
    state = reduce(state, { type: 'edited', draft: updateOrderTicketQuantity(state.draft, 2) });
    expect(check(state)).toMatchObject({ refusal: undefined, orders: [{ input: { volume: 2 } }] });
  });

  it('asks for no more lots than are there to close', () => {
    const state = play({ ...amend, quantity: 8 }, report(4));
    const refusalFor = (mostLots: number) =>
      checkTicket(state.draft, {
        ...state,
        rules: RULES,
        hasLiveQuotes: true,
        initialPrice: 3500,
        original: order,
        mostLots,
      }).refusal;
    expect([refusalFor(7), refusalFor(8)]).toEqual(['可平数量不足', undefined]);
  });

  it('is no amendment as long as nothing has changed', () => {
    expect(check(play(amend, report(4))).refusal).toBe('请修改价格或数量');
  });
});

describe('what keeps a ticket back', () => {
  const refusalOf = (draft: OrderTicketDraft, hasLiveQuotes = true) =>
    checkTicket(openTicketState(draft, RULES).draft, {
      rules: RULES,
      hasLiveQuotes,
      pricedLegIds: new Set(),
      initialPrice: 0,
      original: undefined,
    }).refusal;
  const auto = { openCloseMode: 'AUTO_TODAY_FIRST' };

  it.each([
    ['nothing', single(), undefined],
    [
      'an automatic order that is no plain day order',
      single({ ...auto, timeInForce: 'FAK' }),
      '自动开平仅支持当日有效限价单',
    ],
    ['a price between two steps', single({ price: 3500.5 }), 'rb2610 价格不符合最小变动价位'],
    ['no price', single({ price: Number.MAX_VALUE }), 'rb2610 请填写有效的委托价格'],
    [
      'a lock above the limit',
      { ...single({ volume: 300 }), quantityPolicy: 'fixed' },
      '锁仓数量超过限价单单笔最大下单 200 手，请分批锁仓',
    ],
  ] as const)('%s', (_name, draft, refusal) => {
    expect(refusalOf(draft)).toBe(refusal);
  });

  it('is a price of the market when the market is silent, but not one that was typed', () => {
    expect(refusalOf({ ...single(), priceMode: 'opponent' }, false)).toBe('行情已中断，请自行填写价格');
    expect(refusalOf(single(), false)).toBeUndefined();
  });
});

it('cuts the quantity to what one order may hold, and says so', () => {
  const { draft, feedback } = play(single({ volume: 500 }));
  expect(draft.quantity).toBe(200);
  expect(feedback.warnings).toEqual(['RB 限价单单笔最大下单 200 手，当前委托 500 手，已限制为 200 手']);
});

it('names what will be sent, with the decimals of its price step', () => {
  const bond = createSingleOrderTicketDraft({
    accountName: '',
    instrumentName: '',
    priceStep: 0.005,
    input: { ...TERMS, direction: 'SHORT', offset: 'CLOSETODAY', price: 108.1, volume: 3 },
  });
  expect(describeTicket(bond)).toBe('卖出平今 3手 @ 108.100');
  expect(describeTicket({ ...bond, openCloseMode: 'AUTO_TODAY_FIRST' })).toBe('卖出自动 3手 @ 108.100');
});

it.each([
  [{}, true],
  [{ offset: 'CLOSE' }, false],
  [{ closeOnlyOffsets: true }, false],
  [{ openCloseMode: 'AUTO_TODAY_FIRST' }, true],
  [{ openCloseMode: 'AUTO_TODAY_FIRST', analyticsSource: 'kline' }, false],
] as const)('%o takes margin: %s', (change, takesMargin) => {
  const draft = { ...single(), ...change };
  const { orders } = checkTicket(draft, {
    rules: RULES,
    hasLiveQuotes: true,
    pricedLegIds: new Set(),
    initialPrice: 0,
    original: undefined,
  });
  expect(opensPosition(draft, orders)).toBe(takesMargin);
});
