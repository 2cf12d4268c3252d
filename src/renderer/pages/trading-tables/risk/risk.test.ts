import { describe, expect, it } from 'vitest';
import type { Instrument } from '@/ctp-trading/records/catalog';
import type { Position } from '@/ctp-trading/records/position';
import { normalizeProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import { calculatePositionCashGreeks } from './cash-greeks';
import {
  extractGreeksSnapshotFromDto,
  type GreeksByInstrument,
  mergeGreeksBaseline,
  mergePositionRiskGreeks,
} from './greeks-merges';
import { buildPositionRiskSubscriptions } from './greeks-subscriptions';
import { filterPositionRiskPositions, resolvePositionRiskContexts } from './risk-context';

const PROFILES = [
  normalizeProductProfile({
    symbol: 'OPT_M',
    product: 'm_o',
    product_und: 'M',
    product_alias: '豆粕',
    exps: [{ exp: '202609', expDate: '20260807' }],
  }) as ProductProfile,
];
const held = (instrumentId: string, posDirection: 'LONG' | 'SHORT' = 'LONG') =>
  ({ instrumentId, posDirection, hedgeFlag: 'SPECULATION', position: 10 }) as Position;
const listed = (instrumentId: string, expireDate: string) =>
  ({ instrumentId, expireDate, productId: 'm', productClass: '1', optionsType: '' }) as Instrument;

const POSITIONS = [
  held('m2609-P-3000', 'SHORT'),
  held('m2609-P-3000'),
  held('m2609'),
  held('m2609-C-3100'),
  held('rb2610'),
];
const INSTRUMENTS = [listed('m2609', '20260230')];
const entries = resolvePositionRiskContexts(POSITIONS, {
  instruments: INSTRUMENTS,
  products: [],
  profiles: PROFILES,
});

describe('positions', () => {
  it('know their product and when they end, options through the listed month', () => {
    const read = entries.map(({ context: { productUnd, isOption, expirationDate, underlyingLabel } }) =>
      [productUnd, isOption, expirationDate, underlyingLabel].join(' '),
    );
    // No contract ends on 30 February.
    expect(read).toEqual([
      ...['M true 2026-08-07 豆粕', 'M true 2026-08-07 豆粕', 'M false  豆粕'],
      ...['M true 2026-08-07 豆粕', 'rb false  rb'],
    ]);
    expect(filterPositionRiskPositions(entries, true, 'm')).toHaveLength(4);
    expect(filterPositionRiskPositions(entries, false, 'm')).toHaveLength(5);
  });

  it('share one stream of a product and month', () => {
    expect(buildPositionRiskSubscriptions(entries)).toEqual([
      expect.objectContaining({ expiration: '202609', instrumentIds: ['m2609-C-3100', 'm2609-P-3000'] }),
    ]);
  });
});

describe('greeks', () => {
  const [subscription] = buildPositionRiskSubscriptions(entries);
  const read = (greeks: GreeksByInstrument) => Object.fromEntries(greeks);

  it('are found by the contract or by strike and side; live ones go before those of the chain', () => {
    const live = mergePositionRiskGreeks(
      new Map(),
      {
        optiongreeks: {
          'P:3000': { contract_code: 'M2609P3000', delta: -0.4, vega: Number.NaN },
          'c:3100.0': { delta: 0.3, fwd: 3000 },
          'C:9999': { delta: 1 },
          'P:3100': null,
        },
      },
      subscription!,
    );
    expect(read(live)).toEqual({
      'm2609-P-3000': { delta: -0.4 },
      'm2609-C-3100': { delta: 0.3, fwd: 3000 },
    });
    expect(mergePositionRiskGreeks(live, { optiongreeks: { 'C:9999': { delta: 1 } } }, subscription!)).toBe(
      live,
    );

    const strikes = { 3000: { p: { cc: 'm2609-P-3000', de: -0.9, f: 3000, ga: 0.01 } } };
    const dto = { context: { i: { i: [], c: { m: [{ exp: '202609', s: strikes }] } } } };
    const chain = extractGreeksSnapshotFromDto(dto, new Set(['m2609-P-3000']));
    const merged = mergeGreeksBaseline(live, chain);
    expect(merged.get('m2609-P-3000')).toEqual({ delta: -0.4, fwd: 3000, gamma: 0.01 });
    expect(mergeGreeksBaseline(merged, chain)).toBe(merged);
  });

  it('of an option are never those of the one that shares month and strike with it', () => {
    const positions = [held('m2609-C-3100'), held('m2609-MS-C-3100'), held('m2609-MS-P-2900')];
    const catalogue = { instruments: [], products: [], profiles: PROFILES };
    const [both] = buildPositionRiskSubscriptions(resolvePositionRiskContexts(positions, catalogue));
    const message = {
      optiongreeks: {
        'C:3100': { delta: 0.3 },
        'P:2900': { contract_code: 'm2609-P-2900', delta: -0.2 },
        'short:': { contract_code: 'm2609-MS-C-3100', delta: 0.1 },
      },
    };
    expect(read(mergePositionRiskGreeks(new Map(), message, both!))).toEqual({
      'm2609-C-3100': { delta: 0.3 },
      'm2609-MS-C-3100': { delta: 0.1 },
    });
  });

  const option = { volumeMultiple: 10, isOption: true, latestPrice: 50 };
  const future = { ...option, isOption: false, snapshot: undefined };
  const greeks = { delta: -0.4, gamma: 0.001, vega: 2, theta: -1 };
  it.each([
    ['a short put', { ...option, snapshot: { ...greeks, fwd: 3000 } }, 'SHORT', [1200, -90, -200, 100]],
    ['one without a forward price', { ...option, snapshot: greeks }, 'SHORT', [null, null, -200, 100]],
    ['a future', { ...future, latestPrice: 3000 }, 'LONG', [3000, 0, 0, 0]],
    ['one without a price', { ...future, latestPrice: Number.MAX_VALUE }, 'LONG', [null, 0, 0, 0]],
  ] as const)('make money of %s', (_, question, side, expected) => {
    const { delta, gamma, vega, theta } = calculatePositionCashGreeks({
      ...question,
      position: held('m', side),
    });
    expect([delta, gamma, vega, theta]).toEqual(expected.map((value) => value && expect.closeTo(value, 6)));
  });
});
