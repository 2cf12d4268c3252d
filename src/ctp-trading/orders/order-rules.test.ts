import { describe, expect, it } from 'vitest';
import type { PlaceOrderInput } from '../requests/place-order';
import { sampleInstrument, sampleOrder, samplePosition } from '../testing/sample-records';
import { gatewayOrderErrorMessage } from './gateway-order-errors';
import { resolveOrderPrice } from './order-price';
import { resolvePriceTick } from './price-tick';
import { STATIC_PRODUCT_PROPS } from './product-props';
import {
  buildReversePositionPlan,
  type ReversePositionPlanInput,
  reversePositionPlansEqual,
} from './reverse-position-plan';
import { validatePlaceOrder } from './validate-place-order';
import { resolveCtpOrderVolumeLimit, type VolumeLimitInput } from './volume-limit';

describe('order check', () => {
  const spread = sampleInstrument({ instrumentId: 'SPD a&b', exchangeId: 'DCE', productClass: '3' });
  const ready = {
    wsStatus: 'connected',
    isLoggedIn: true,
    instruments: [sampleInstrument(), spread],
  } as const;
  const order: PlaceOrderInput = {
    instrumentId: 'rb2610',
    exchangeId: 'SHFE',
    direction: 'LONG',
    offset: 'OPEN',
    priceType: 'LIMIT',
    price: 3500,
    volume: 1,
  };
  const onSpread = { instrumentId: 'SPD a&b', exchangeId: 'DCE' };
  const auto = { openCloseMode: 'AUTO_TODAY_FIRST', parentIntentId: 'p' } as const;

  it.each([
    [{}, {}, undefined],
    [{ wsStatus: 'error', isLoggedIn: false } as const, {}, 'not-connected'],
    [{ isLoggedIn: false }, {}, 'login-required'],
    [{}, { instrumentId: 'rb2610 ' }, 'contract-not-found'],
    [{}, { exchangeId: 'DCE' }, 'invalid-exchange'],
    [{}, { clientOrderId: ' ' }, 'order-rejected'],
    [{}, { volume: 1.5 }, 'invalid-quantity'],
    [{}, { volume: 0 }, 'invalid-quantity'],
    [{}, { price: 0 }, 'invalid-price'],
    [{}, { price: 0, priceType: undefined }, 'invalid-price'],
    [{}, { price: 0, priceType: 'MARKET' }, undefined],
    [{}, { ...onSpread, price: -5 }, undefined],
    [{}, { ...onSpread, price: Number.MAX_VALUE }, 'invalid-price'],
    [{}, auto, undefined],
    [{}, { ...auto, timeInForce: 'FAK' }, 'order-rejected'],
    [{}, { ...auto, parentIntentId: ' ' }, 'order-rejected'],
  ])('in %o with %o: %s', (state, fields, code) => {
    const result = validatePlaceOrder({ ...ready, ...state }, { ...order, ...fields });
    expect(result.ok ? undefined : result.error.code).toBe(code);
  });
});

describe('largest volume of one order', () => {
  const prop = (exchange: string, product: string, limit: number, market = 0) => ({
    exchange,
    product,
    type: product.endsWith('_O') ? ('option' as const) : ('future' as const),
    limitOrderMaxVolume: limit,
    marketOrderMaxVolume: market,
  });
  const props = [prop('DCE', 'M', 1000), prop('DCE', 'Y', 500, 9), prop('CZCE', 'SR_O', 100)];
  const combination = sampleInstrument({
    instrumentId: 'SPC m2609&y2609',
    exchangeId: 'DCE',
    productId: 'SPC',
    productClass: '3',
  });
  const found = (product: string, maxVolume: number, exceeded = false) => ({
    ok: true,
    product,
    maxVolume,
    exceeded,
  });
  const missing = (product: string, reason: string) => ({ ok: false, product, reason });

  it.each([
    ['of nothing', { volume: 0 }, [], missing('', 'invalid-volume')],
    ['of a future', { volume: 1001 }, [], found('M', 1000, true)],
    ['on another exchange', { exchangeId: 'SHFE' }, [], missing('M', 'missing-product-prop')],
    ['at market', { priceType: 'MARKET' }, [], missing('M', 'unsupported-order-type')],
    ['of an option', { instrumentId: 'sr609c5600', exchangeId: 'CZCE' }, [], found('SR_O', 100)],
    ['of a combination', { instrumentId: combination.instrumentId }, [combination], found('SPC', 500)],
    [
      'of a combination with its own',
      { instrumentId: combination.instrumentId },
      [{ ...combination, maxLimitOrderVolume: 2000 }],
      found('SPC', 2000),
    ],
    [
      'of a future with its own',
      {},
      [sampleInstrument({ instrumentId: 'm2609', maxLimitOrderVolume: 300 })],
      found('M', 300),
    ],
    [
      'of a future that only the gateway knows',
      { instrumentId: 'so2701', volume: 80 },
      [sampleInstrument({ instrumentId: 'so2701', productId: 'SO', maxLimitOrderVolume: 60 })],
      found('SO', 60, true),
    ],
    [
      'of a combination whose leg has its own',
      { instrumentId: combination.instrumentId },
      [combination, sampleInstrument({ instrumentId: 'm2609', maxLimitOrderVolume: 300 })],
      found('SPC', 300),
    ],
    [
      'of a combination of strangers',
      { instrumentId: 'SPC m2609&x2609' },
      [{ ...combination, instrumentId: 'SPC m2609&x2609' }],
      found('SPC', Number.POSITIVE_INFINITY),
    ],
  ])('%s', (_case, fields, instruments, expected) => {
    const input: VolumeLimitInput = {
      instrumentId: 'm2609',
      exchangeId: 'DCE',
      priceType: 'LIMIT',
      volume: 1,
      ...fields,
    };
    expect(resolveCtpOrderVolumeLimit(input, instruments, props)).toEqual(expected);
  });

  it('is known for every kind of instrument that trades', () => {
    const ids = [
      ...['rb2610 SHFE', 'au2612C600 SHFE', 'sc2609 INE', 'sc2609P500 INE', 'i2609 DCE', 'm2609-C-3000 DCE'],
      ...['SR609 CZCE', 'SR609C5600 CZCE', 'lc2609 GFEX', 'si2609-P-9000 GFEX', 'T2609 CFFEX'],
      ...['IF2609 CFFEX', 'MO2609-C-6000 CFFEX'],
    ];
    for (const [instrumentId = '', exchangeId = ''] of ids.map((id) => id.split(' '))) {
      const limit = resolveCtpOrderVolumeLimit({ instrumentId, exchangeId, volume: 1 }, []);
      expect(limit, instrumentId).toMatchObject({ ok: true, exceeded: false });
    }
    const keys = STATIC_PRODUCT_PROPS.map(({ exchange, product }) => `${exchange} ${product}`);
    expect(new Set(keys).size).toBe(keys.length);
  });
});

it.each([
  ['reported', { priceTick: 0.02 }, 0.02],
  ['listed', { instrumentId: 'm2609', exchangeId: 'DCE', productId: 'm', priceTick: 0 }, 1],
  ['unknown', { instrumentId: 'xx2609', exchangeId: 'DCE', productId: 'xx', priceTick: 0 }, 0],
])('the price step is the %s one', (_case, fields, tick) => {
  expect(resolvePriceTick(sampleInstrument(fields))).toBe(tick);
});

describe('order price', () => {
  const market = { bidPrice1: 3500, askPrice1: 3503, lastPrice: 3501 };

  it.each([
    ['LONG', 'opponent', {}, 1, 3503],
    ['SHORT', 'opponent', {}, 1, 3500],
    ['LONG', 'queue', {}, 1, 3500],
    ['SHORT', 'queue', {}, 1, 3503],
    ['LONG', 'last', {}, 1, 3501],
    ['LONG', 'mid', {}, 1, 3502],
    ['LONG', 'mid', {}, 0, 3501.5],
    ['LONG', 'mid', { askPrice1: 0 }, 1, 0],
    ['LONG', 'opponent', { askPrice1: Number.MAX_VALUE }, 1, 0],
    ['LONG', 'last', { lastPrice: 612.349 }, 0.02, 612.34],
  ] as const)('%s %s with %o on a step of %d: %d', (direction, mode, fields, tick, price) => {
    expect(resolveOrderPrice(direction, mode, { ...market, ...fields }, tick)).toBeCloseTo(price, 8);
  });

  it('is none without a quote', () => {
    expect(resolveOrderPrice('LONG', 'last', undefined, 1)).toBe(0);
  });
});

describe('reversal plan', () => {
  const plan = (fields: Partial<ReversePositionPlanInput>) =>
    buildReversePositionPlan({
      positions: { long: samplePosition() },
      orders: [],
      instrumentId: 'rb2610',
      exchangeId: 'SHFE',
      sourceDirection: 'LONG',
      maxVolume: 5,
      ...fields,
    });
  const held = (fields: Parameters<typeof samplePosition>[0]) => ({
    positions: { held: samplePosition(fields) },
  });
  const onDce = { ...held({ exchangeId: 'DCE' }), exchangeId: 'DCE' };
  const closing = sampleOrder({ direction: 'SHORT', offset: 'CLOSETODAY', volume: 3, volumeTraded: 1 });

  it.each([
    ['today first, then yesterday', {}, 'CLOSETODAY 3, CLOSEYESTERDAY 4', 'OPEN 5, OPEN 2'],
    ['in one go elsewhere', onDce, 'CLOSE 5, CLOSE 2', 'OPEN 5, OPEN 2'],
    ['all of today', held({ position: 2, todayPosition: 9 }), 'CLOSETODAY 2', 'OPEN 2'],
    [
      'what the counter reports without its exchange',
      held({ exchangeId: '' }),
      'CLOSETODAY 3, CLOSEYESTERDAY 4',
      'OPEN 5, OPEN 2',
    ],
    [
      'with a flag in any spelling',
      { hedgeFlag: ' speculation ' },
      'CLOSETODAY 3, CLOSEYESTERDAY 4',
      'OPEN 5, OPEN 2',
    ],
    [
      'beside an opening order',
      { orders: [sampleOrder()] },
      'CLOSETODAY 3, CLOSEYESTERDAY 4',
      'OPEN 5, OPEN 2',
    ],
  ])('closes %s', (_case, fields, close, open) => {
    const result = plan(fields);
    if (!result.ok) throw new Error(result.reason);
    const { closeLegs, openLegs } = result.plan;
    const text = (legs: typeof closeLegs) => legs.map((leg) => `${leg.offset} ${leg.volume}`).join(', ');
    expect([text(closeLegs), text(openLegs)]).toEqual([close, open]);
    expect([...closeLegs, ...openLegs].every((leg) => leg.direction === 'SHORT')).toBe(true);
  });

  it.each([
    [{ exchangeId: ' ' }, '合约或交易所信息缺失'],
    [{ maxVolume: Number.POSITIVE_INFINITY }, '未找到有效的单笔最大下单量'],
    [{ sourceDirection: 'SHORT' as const }, '当前方向没有可反手持仓'],
    [{ hedgeFlag: 'HEDGE' }, '当前方向没有可反手持仓'],
    [held({ shortFrozen: 1 }), '存在平仓冻结量，请先处理现有委托'],
    [{ orders: [closing] }, '存在未完成平仓委托，请先处理现有委托'],
    [{ orders: [{ ...closing, exchangeId: '' }] }, '存在未完成平仓委托，请先处理现有委托'],
    [held({ position: 0 }), '当前方向没有可反手持仓'],
    [held({ position: 3, todayPosition: 0, ydPosition: 2 }), '可用昨仓不足，无法完成反手平仓'],
  ])('refuses %o', (fields, reason) => {
    expect(plan(fields)).toEqual({ ok: false, reason });
  });

  it('counts on the other side as it stands', () => {
    const short = samplePosition({ posDirection: 'SHORT', position: 2 });
    const both = plan({ positions: { long: samplePosition(), short } });
    const alone = plan({});
    const smaller = plan({ maxVolume: 4 });
    if (!both.ok || !alone.ok || !smaller.ok) throw new Error('no plan');
    expect(both.plan).toMatchObject({
      initialLongPosition: 7,
      initialShortPosition: 2,
      expectedPostCloseLongPosition: 0,
      expectedPostCloseShortPosition: 2,
    });
    expect(reversePositionPlansEqual(alone.plan, structuredClone(alone.plan))).toBe(true);
    expect(reversePositionPlansEqual(alone.plan, both.plan)).toBe(false);
    expect(reversePositionPlansEqual(alone.plan, smaller.plan)).toBe(false);
  });
});

it('explains the codes it knows and no others', () => {
  expect(gatewayOrderErrorMessage('ORDER_NOT_FOUND')).toBe('目标委托不存在或已失效');
  expect(gatewayOrderErrorMessage('toString')).toBeUndefined();
  expect(gatewayOrderErrorMessage('')).toBeUndefined();
});
