/*
 * Exercises the rules behind an order ticket by calling the functions directly with small made-up
 * records, without rendering anything. The first groups go from a contract to its product, and
 * from there to price step and volume limit. The later ones follow an order into its margin
 * inputs, query key and scaled estimate, then cover cash greeks, the lookup of contracts and the
 * price of a new ticket. `PROPS` and `option` are shared by several groups, so a changed limit or
 * price step there shifts expected numbers in more than one of them.
 */
import { describe, expect, it } from 'vitest';
import type { ProductProp } from '@/ctp-trading/orders/product-props';
import type { OrderMarginPreview } from '@/ctp-trading/requests/margin-preview';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import {
  ensureTradableInstrumentIds,
  resolveTradableOptionInstrument,
} from '../chain-order/tradable-instruments';
import { resolveSingleOrderPrice } from '../prices/single-order-price';
import { resolveOrderVolumeLimit } from '../ticket/order-volume-limit';
import {
  findProductPropForInstrument,
  resolveProductCandidatesForInstrument,
  resolveStrategyInstrumentPriceTick,
} from '../ticket/product-lookup';
import type { OrderTicketDraft, TicketLeg } from '../ticket/ticket-draft';
import type { LegOrder } from '../ticket/ticket-orders';
import { normalizeOrderTicketVolumeLimits } from '../ticket/ticket-volume-limits';
import { calculateOrderTicketCashGreeks } from './cash-greeks';
import { marginPreviewText, scaleOrderMarginPreview } from './margin-preview';
import {
  buildOrderMarginPreviewInputsWithPriceRules,
  createOrderMarginPreviewQueryKey,
} from './margin-preview-inputs';

/**
 * The market limit defaults to 0, which the tests below expect to mean that market orders are not
 * supported.
 */
const listed = (exchange: string, product: string, type: ProductProp['type'], limit = 100, market = 0) => ({
  exchange,
  product,
  type,
  priceTick: 0.5,
  limitOrderMaxVolume: limit,
  marketOrderMaxVolume: market,
});
/**
 * The limits differ from product to product, so that a match with the wrong one shows up as a
 * wrong number. The option products at DCE and CZCE carry the suffix `_O`, while IO has none.
 */
const PROPS = [
  listed('DCE', 'M', 'future', 1000),
  listed('DCE', 'M_O', 'option'),
  listed('CFFEX', 'IO', 'option', 20),
  listed('CZCE', 'SR_O', 'option', 50),
];
/**
 * A listed option of DCE unless `fields` says otherwise; they are spread last and win.
 */
const option = (instrumentId: string, fields = {}) =>
  sampleInstrument({
    instrumentId,
    exchangeId: 'DCE',
    productId: 'm_o',
    productClass: '2',
    optionsType: '1',
    ...fields,
  });

describe('the product behind a contract', () => {
  it.each([
    ['IO2609-C-4000', '', ['IO']],
    ['sr609C5600', 'SRC', ['SRC', 'SR_O', 'SR']],
    ['m2609', 'm', ['M']],
  ])('%s of "%s" is looked for under %o', (id, productId, candidates) => {
    // Only the presence of these candidates is checked; their order and any further ones are left
    // open.
    expect(resolveProductCandidatesForInstrument(id, productId)).toEqual(expect.arrayContaining(candidates));
  });

  it('is found in spite of another exchange, but gives no limit there', () => {
    // Serves both as the order and as the catalogue, since each function reads just the fields it
    // needs.
    const question = {
      instrumentId: 'm2609-C-3000',
      exchangeId: 'SHFE',
      instruments: [],
      productProps: PROPS,
    };
    expect(findProductPropForInstrument(question)?.product).toBe('M_O');
    // The same lookup that has just found M_O must not lend its limit to an order for SHFE.
    expect(resolveOrderVolumeLimit({ ...question, volume: 1 }, question)).toMatchObject({
      reason: 'missing-product-prop',
    });
  });

  it('names the price step that is known best', () => {
    // A price step of 0 on the contract itself forces the search on to the product and then to
    // `PROPS`.
    const instruments = [option('m2609-C-3000', { priceTick: 0 })];
    const step = (productTick: number, productProps = PROPS) =>
      resolveStrategyInstrumentPriceTick({
        instrumentId: 'm2609-C-3000',
        instruments,
        productProps,
        products: [{ productId: 'm_o', priceTick: productTick } as never],
      });
    // The product's 0.25 goes before the 0.5 of `PROPS`, which counts only once the product has 0
    // as well.
    expect([step(0.25), step(0)]).toEqual([
      { ok: true, priceTick: 0.25 },
      { ok: true, priceTick: 0.5 },
    ]);
    // With no source left the answer is a failure that names the contract, not a default step.
    expect(step(0, [])).toMatchObject({ ok: false, reason: expect.stringMatching(/^未找到 m2609-C-3000 /) });
  });
});

// The limit itself is still allowed: 1000 passes untouched, and 1001 is the first volume to be cut
// back. Zero is refused as invalid, not raised to one.
it.each([
  [{ volume: 0 }, { reason: 'invalid-volume', message: '委托数量不合法' }],
  [{ volume: 1000 }, { exceeded: false, clampedVolume: 1000 }],
  [
    { volume: 1001 },
    { clampedVolume: 1000, message: 'M 限价单单笔最大下单 1000 手，当前委托 1001 手，已限制为 1000 手' },
  ],
  [
    { volume: 1, priceType: 'MARKET' },
    { reason: 'unsupported-order-type', message: 'M 不支持市价单' },
  ],
])('an order of %o', (order, expected) => {
  const limit = resolveOrderVolumeLimit(
    { instrumentId: 'm2609', ...order },
    { instruments: [], productProps: PROPS },
  );
  expect(limit).toMatchObject(expected);
});

describe('the quantity of a strategy', () => {
  // Reduces the result to the final quantity, the number of warnings and the texts of the errors.
  // The legs carry only a code and a ratio, hence the casts.
  const normalize = (
    quantity: number,
    ratios: [string, number][],
    fields: Partial<OrderTicketDraft> = {},
  ) => {
    const legs = ratios.map(
      ([instrumentId, ratioQuantity]) => ({ instrumentId, ratioQuantity }) as TicketLeg,
    );
    const ticket = { mode: 'strategy', quantity, legs, ...fields } as OrderTicketDraft;
    const {
      ticket: result,
      warnings,
      errors,
    } = normalizeOrderTicketVolumeLimits(ticket, {
      instruments: [],
      productProps: PROPS,
    });
    return [result.quantity, warnings.length, errors];
  };
  // A leg's volume is quantity times ratio. For SR_O 30 × 2 = 60 exceeds 50, which leaves 25; IO
  // with ratio 2 allows only 20 / 2 = 10, and the smaller one holds for the whole ticket. With
  // ratio 30 even one unit exceeds 20, so the quantity stays and an error is given. `maxQuantity`
  // lowers 5 to 3 without a warning. A ratio of 0 is an error, yet the other leg still limits the
  // quantity to 20.
  it.each([
    [normalize(30, [['sr609C5600', 2]]), [25, 1, []]],
    [
      normalize(30, [
        ['sr609C5600', 2],
        ['IO2609-C-4000', 2],
      ]),
      [10, 2, []],
    ],
    [normalize(2, [['IO2609-C-4000', 30]]), [2, 0, ['IO 单腿数量已超过单笔最大下单 20 手']]],
    [normalize(5, [['m2609', 1]], { maxQuantity: 3 }), [3, 0, []]],
    [
      normalize(30, [
        ['m2609', 0],
        ['IO2609-C-4000', 1],
      ]),
      [20, 1, ['m2609 的腿数量不合法']],
    ],
  ])('%o', (result, expected) => expect(result).toEqual(expected));
});

describe('the margin of a ticket', () => {
  // By default an option sold to open, the one case in which prices are chosen by the special
  // rules.
  const order = (fields: object = {}, legId = 'a'): LegOrder => ({
    legId,
    kind: 'option',
    input: {
      instrumentId: 'm2609-C-3000',
      exchangeId: 'DCE',
      direction: 'SHORT',
      offset: 'OPEN',
      price: 12,
      volume: 1,
      ...fields,
    },
  });
  // All prices start at 0, which counts as unknown, so each case sets just the ones it wants to be
  // found.
  const market = (fields: object) => ({
    instrumentId: 'x',
    lastPrice: 0,
    openPrice: 0,
    preSettlementPrice: 0,
    preClose: 0,
    ...fields,
  });
  // Royalty type 5 switches on the larger of last price and settlement. The 3100 is the fallback
  // for the underlying, so seeing it in a result means that no better price was usable.
  const prepare = (leg: LegOrder, option = {}, underlying = {}) =>
    buildOrderMarginPreviewInputsWithPriceRules([leg], {
      brokerTradingParams: { marginPriceType: '1', optionRoyaltyPriceType: '5' },
      isOptionOrder: () => true,
      resolveOptionMarket: () => market(option),
      resolveUnderlyingMarket: () => market(underlying),
      resolveUnderlyingPrice: () => 3100,
    })[0]!;

  // First, the larger of 12 and 15 is taken, along with the settlement of 3000. At CFFEX that same
  // 3000 is ignored because the previous close is wanted, and the option's missing last price
  // brings back the order's 12. Last, `Number.MAX_VALUE` must not win as the larger price,
  // although it is finite.
  it.each([
    [
      'DCE',
      { lastPrice: 12, preSettlementPrice: 15 },
      { preSettlementPrice: 3000 },
      15,
      3000,
      'option_input=max_last_pre_settlement;underlying=pre_settlement',
    ],
    [
      'CFFEX',
      { preSettlementPrice: 15 },
      { preSettlementPrice: 3000 },
      12,
      3100,
      'option_input=fallback_order_price;underlying=fallback_realtime',
    ],
    [
      'DCE',
      { lastPrice: Number.MAX_VALUE, preSettlementPrice: 15 },
      {},
      12,
      3100,
      'option_input=fallback_order_price;underlying=fallback_realtime',
    ],
  ])(
    'of a short option at %s is reckoned from %o and %o',
    (exchangeId, option, underlying, price, base, source) => {
      const input = prepare(order({ exchangeId }), option, underlying);
      expect([input.input.price, input.underlyingPrice, input.priceSource]).toEqual([price, base, source]);
    },
  );

  it('is asked for anew for another order, but not for another price or quantity', () => {
    const keyOf = (fields: object) => createOrderMarginPreviewQueryKey([prepare(order(fields))]);
    expect(keyOf({ price: 13, volume: 4 })).toBe(keyOf({}));
    expect(keyOf({ hedgeFlag: 'HEDGE' })).not.toBe(keyOf({}));
    // A bought option takes the plain path, which names no source.
    expect(prepare(order({ direction: 'LONG' })).priceSource).toBeUndefined();
  });

  it('grows with the quantity, and says when a leg is missing', () => {
    // Leg b has an order but no estimate. Its 6000 must stay out of the total, which is 6000 × 2 =
    // 12000 for leg a alone, and the result is partial.
    const leg = (legId: string, available: boolean) => ({
      legId,
      available,
      perUnitMargin: 6000,
      totalMargin: 6000,
    });
    const preview = { legs: [leg('a', true), leg('b', false)] } as unknown as OrderMarginPreview;
    const scaled = scaleOrderMarginPreview(preview, [order({ volume: 2 }), order({ volume: 2 }, 'b')]);
    expect(scaled).toMatchObject({ totalMargin: 12000, partial: true, available: false });
    expect(marginPreviewText({ loading: false, preview: scaled })).toBe('1.20万（部分）');
    expect(marginPreviewText({ loading: true, preview: scaled })).toBe('--');
  });
});

it('reckons what a ticket gains in cash, or says that a leg is unknown', () => {
  // Has no `volumeMultiple`, so that the test can show the ticket both with and without one.
  const leg = {
    kind: 'option',
    side: 'sell',
    instrumentId: 'x',
    ratioQuantity: 1,
    price: 1,
    forward: 4000,
    theoreticalGreeks: { delta: 0.5, gamma: 0, vega: 1, theta: -1 },
  } as TicketLeg;
  // Without a snapshot the leg's own forward and theoretical greeks are used.
  const cash = (change: Partial<TicketLeg>) =>
    calculateOrderTicketCashGreeks({ quantity: 1, legs: [{ ...leg, ...change }] }, undefined);
  // One lot sold at a multiplier of 10 makes an amount of −10, and 1 % of 4000 is 40: delta is 0.5
  // × −10 × 40 = −200. Theta turns positive, as −1 × −10 = 10.
  expect(cash({ volumeMultiple: 10 })).toMatchObject({ delta: -200, vega: -10, theta: 10, complete: true });
  expect(cash({}).complete).toBe(false);
});

describe('contracts of a strategy', () => {
  const instruments = [option('m2609-C-3000')];
  // The list of products is empty, so the price step of a made-up contract has to come from
  // `PROPS`.
  const catalogue = { instruments, products: [], productProps: PROPS };

  it('must all be known', () => {
    const check = (...instrumentIds: string[]) =>
      ensureTradableInstrumentIds({ ...catalogue, instrumentIds });
    expect(check('m2609-C-3000')).toEqual({ ok: true });
    // One bad code fails the whole list even after a good one, and it is reported trimmed.
    expect(check('m2609-C-3000', ' ')).toEqual({ ok: false, instrumentId: '', reason: '缺少有效合约代码' });
    expect(check('zz2609')).toMatchObject({ ok: false, instrumentId: 'zz2609' });
  });

  it('are found in whatever way their code is written, or made up from it', () => {
    const profile = { exchange: 'DCE', productOpt: 'm_o', productUnd: 'm' } as never;
    const find = (contractCode: string) =>
      resolveTradableOptionInstrument({ ...catalogue, profile, activeExpiration: '202609', contractCode });
    // `toBe` demands the listed record itself; an equal one made up from the code would not do.
    expect(find('M2609C3000')).toBe(instruments[0]);
    // This put is not listed. Its strike and type are read from the code, and the expiry date
    // stays empty.
    expect(find('m2609-P-2900')).toMatchObject({
      productClass: 'Options',
      optionsType: '2',
      strikePrice: 2900,
      priceTick: 0.5,
      expireDate: '',
      exchangeId: 'DCE',
      isTrading: true,
    });
    // A future's code has no strike, so nothing is made up from it.
    expect(find('m2609')).toBeUndefined();
  });
});

describe('the price of a new ticket', () => {
  // Bid, last and ask all differ, so the resulting price shows which of them was taken.
  const book = {
    instrumentId: 'x',
    lastPrice: 100,
    volume: 1,
    bidPrice1: 99,
    bidVolume1: 5,
    askPrice1: 101,
    askVolume1: 5,
  };
  const ask = (fields: object) =>
    resolveSingleOrderPrice({
      side: 'buy',
      market: book,
      tick: 1,
      productClass: '1',
      defaultPriceMode: 'opponent',
      requestedPrice: undefined,
      fallbackPrice: 0,
      ...fields,
    });
  // Nobody sells here: the ask has no volume and holds `Number.MAX_VALUE`, which must not become
  // the price of an order.
  const limitUp = { ...book, lastPrice: 110, bidPrice1: 110, askPrice1: Number.MAX_VALUE, askVolume1: 0 };
  const spread = { ...book, lastPrice: -15, bidPrice1: -16, askPrice1: -15 };

  // With a tick of 1 the requested 99.2 becomes 99, which is the best bid and hence `queue`; 95
  // matches no quote and gets no mode. Without a quote a fallback of 98 is used, but one of 0
  // gives no price at all. For a spread, negative prices are valid and a requested 0 is a real
  // price, not a missing one.
  it.each([
    ['the other side’s', {}, { price: 101, priceMode: 'opponent' }],
    [
      'the last one at the upper limit, where nobody sells',
      { market: limitUp },
      { price: 110, priceMode: 'opponent' },
    ],
    [
      'the one pointed at, named after what it is',
      { requestedPrice: 99.2 },
      { price: 99, priceMode: 'queue' },
    ],
    [
      'the one pointed at, though it is nobody’s',
      { requestedPrice: 95 },
      { price: 95, priceMode: undefined },
    ],
    [
      'the caller’s without a quote',
      { market: undefined, fallbackPrice: 98 },
      { price: 98, priceMode: 'last' },
    ],
    ['none', { market: undefined }, undefined],
    ['below 0 for a spread', { market: spread, productClass: '3' }, { price: -15, priceMode: 'opponent' }],
    [
      '0 for a spread, when pointed at',
      { market: spread, productClass: '3', requestedPrice: 0 },
      { price: 0, priceMode: undefined },
    ],
  ])('is %s', (_name, fields, expected) => expect(ask(fields)).toEqual(expected));
});
