import { describe, expect, it } from 'vitest';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type { OptionLeg, UnderlyingLeg } from '@/strategy-core/legs/leg-types';
import {
  createAmendOrderTicketDraft,
  createSingleOrderTicketDraft,
  getAmendSubmitDisabledReason,
} from './single-ticket';
import { createOptionStrategyOrderTicketDraft } from './strategy-ticket';
import { removeOrderTicketLeg, updateOrderTicketLeg, updateOrderTicketQuantity } from './ticket-changes';
import { buildPlaceOrderInputsFromOrderTicket } from './ticket-orders';

const INPUT: PlaceOrderInput = {
  instrumentId: 'cu2611',
  exchangeId: 'SHFE',
  direction: 'LONG',
  offset: 'OPEN',
  priceType: 'LIMIT',
  price: 75000,
  volume: 2,
  hedgeFlag: 'SPECULATION',
  timeInForce: 'GFD',
};

const single = (input: Partial<PlaceOrderInput> = {}, change = {}) =>
  createSingleOrderTicketDraft({
    accountName: '模拟',
    instrumentName: '沪铜2611',
    priceStep: 10,
    input: { ...INPUT, ...input },
    ...change,
  });

const call = (strike: number, orderSide: 'buy' | 'sell', change: Partial<OptionLeg> = {}): OptionLeg => ({
  id: `c${strike}`,
  symbol: '',
  strike,
  optionType: 'C',
  expiration: '202611',
  orderSide,
  quantity: 1,
  price: 500,
  contract_code: `cu2611C${strike}`,
  ...change,
});
const FUTURE: UnderlyingLeg = {
  id: 'u',
  symbol: '',
  orderSide: 'buy',
  quantity: 1,
  price: 75000,
  contract_code: 'cu2611',
};

const strategy = (optionLegs: OptionLeg[], underlyingLegs: UnderlyingLeg[] = []) =>
  createOptionStrategyOrderTicketDraft({
    optionLegs,
    underlyingLegs,
    quantity: 2,
    timeInForce: 'GFD',
    profile: {
      productAlias: '沪铜',
      availableExpirations: [{ exp: '202611', expDate: '20261026' }],
    } as never,
    resolvePriceStep: () => 2,
    resolveInstrumentMetadata: () => ({ exchangeId: 'SHFE', volumeMultiple: 5 }),
  });

const send = (ticket: ReturnType<typeof strategy>) => {
  const result = ticket && buildPlaceOrderInputsFromOrderTicket(ticket);
  return result?.ok ? result.orders.map(({ input }) => input) : result;
};

describe('a single ticket', () => {
  it('sends the order that it was made from, with what belongs to a lock and nothing empty', () => {
    expect(send(single())).toEqual([INPUT]);
    const lock = { operation: 'LOCK', lockPlanId: 'p', loginGeneration: 3 } as const;
    const ticket = single({ ...lock, direction: 'SHORT' });
    expect(ticket.submissionContext).toEqual(lock);
    expect(ticket.legs[0]).toMatchObject({ side: 'sell', priceColumnKey: 'bid' });
    expect(send(ticket)).toEqual([{ ...INPUT, ...lock, direction: 'SHORT' }]);
  });

  it('owns its automatic orders', () => {
    const ticket = single({ offset: undefined, openCloseMode: 'AUTO_TODAY_FIRST' });
    expect(send(ticket)).toMatchObject([{ openCloseMode: 'AUTO_TODAY_FIRST', parentIntentId: ticket.id }]);
  });

  it.each([
    ['no price', { price: 0 }, {}, 'invalid-price'],
    ['the mark for no price', { price: Number.MAX_VALUE }, { priceStep: 1 }, 'invalid-price'],
    ['a negative price', { price: -10 }, {}, 'invalid-price'],
    ['a price off the step', { price: 75005 }, {}, 'invalid-price-tick'],
    ['no exchange', { exchangeId: '' }, {}, 'missing-exchange'],
    ['no contract', { instrumentId: ' ' }, {}, 'invalid-volume'],
  ])('is not sent with %s', (_name, input, change, reason) => {
    expect(send(single(input, change))).toMatchObject({ ok: false, reason });
  });

  it('takes a combination at 0 or below', () => {
    expect(send(single({ price: -10 }, { productClass: '3' }))).toMatchObject([{ price: -10 }]);
  });
});

describe('an amendment', () => {
  const amend = (remainingVolume = 2) =>
    createAmendOrderTicketDraft({
      accountName: '模拟',
      instrumentName: '',
      priceStep: 10,
      input: { ...INPUT, timeInForce: 'IOC' },
      remainingVolume,
      tradedVolume: 0,
      replaceCancelInput: { orderSysId: '1' },
    });

  it('keeps its ids while it is edited; another one has others', () => {
    const ticket = amend();
    expect(updateOrderTicketQuantity(ticket, 1).replaceIntent).toBe(ticket.replaceIntent);
    expect(amend().replaceIntent).not.toEqual(ticket.replaceIntent);
    expect(ticket).toMatchObject({ timeInForce: 'GFD', quantity: 2, instrumentName: 'cu2611' });
  });

  it('says why it may not be sent', () => {
    const ticket = amend();
    expect(getAmendSubmitDisabledReason(ticket, 75000, 0)).toBe('原委托已无剩余数量');
    expect(getAmendSubmitDisabledReason(ticket, 75000, 2)).toBe('请修改价格或数量');
    expect(getAmendSubmitDisabledReason(ticket, 75000, 1)).toBeUndefined();
    expect(getAmendSubmitDisabledReason(ticket, 75010, 2)).toBeUndefined();
    expect(getAmendSubmitDisabledReason(single(), 75000, 0)).toBeUndefined();
  });
});

describe('a strategy ticket', () => {
  it('is named after its legs, and anew when one is taken out', () => {
    const spread = strategy([call(75000, 'buy'), call(76000, 'sell')]);
    expect(spread?.title).toMatch(/^沪铜:261026 \S+ 75000\/76000$/);
    expect(spread?.capabilities).toMatchObject({ removeLegs: true, showNetLimitPrice: true });
    const rest = spread && removeOrderTicketLeg(spread, 'option:c76000');
    expect(rest?.title).toBe('沪铜:261026 买入看涨期权 75000');
    expect(rest?.capabilities.removeLegs).toBe(false);
    expect(rest && removeOrderTicketLeg(rest, 'option:c75000')).toBeUndefined();
    expect(strategy([])).toBeUndefined();
  });

  it('sends the underlying first and each leg in its ratio', () => {
    const ticket = strategy(
      [call(75000, 'sell', { quantity: 3, contract_code: ' cu2611C75000 ' })],
      [FUTURE],
    );
    expect(ticket?.capabilities.showNetLimitPrice).toBe(false);
    expect(send(ticket)).toMatchObject([
      { instrumentId: 'cu2611', direction: 'LONG', volume: 2, offset: 'OPEN' },
      { instrumentId: 'cu2611C75000', direction: 'SHORT', volume: 6 },
    ]);
  });

  it('keeps all legs back when one has no price or an impossible one', () => {
    const legs = [call(75000, 'buy'), call(76000, 'sell', { price: Number.MAX_VALUE })];
    const ticket = strategy(legs);
    const failure = { ok: false, instrumentId: 'cu2611C76000' };
    expect(send(ticket)).toEqual({ ...failure, reason: 'invalid-price' });
    const odd = ticket && updateOrderTicketLeg(ticket, 'option:c76000', { price: 501 });
    expect(send(odd)).toEqual({ ...failure, reason: 'invalid-price-tick' });
  });
});
