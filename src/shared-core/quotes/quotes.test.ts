import { describe, expect, it } from 'vitest';
import {
  mergeDataviewIntoMarketDto,
  mergeLastPricesIntoMarketDto,
  mergeOptionGreeksIntoMarketDto,
} from './live-merges';
import {
  getDefaultOptionChainColumnConfig,
  normalizeOptionChainColumnConfig,
  toCallMirroredOptionChainColumnConfig,
  toPutMirroredOptionChainColumnConfig,
} from './option-chain-columns';
import { formatOptionQuoteColumn, mapOptionQuoteDtoToQuoteData } from './quote-data';

const september = { exp: '250915', s: { '3000': { c: { a: 10, iv: 20 }, p: { a: 5 } } } };
const november = { exp: '251115', s: {} };
const dto = {
  version: 1,
  context: {
    i: {
      i: [
        { s: 'M2509', l: 3010 },
        { s: 'M2511', l: 3050 },
      ],
      c: { M2509: september, M2511: [november] },
    },
  },
};

describe('option greeks', () => {
  const greeks = {
    'C:3000': { mask: 11, iv: Number.NaN, contract_code: 'm2509-C-3000' },
    'P:3100': { mask: '90' },
    'X:3000': { mask: 1 },
    C: { mask: 1 },
  };

  it('reach their month alone and erase nothing', () => {
    const message = { optiongreeks: greeks, expiry_month: '2509', last_update: '2025-08-01 10:35:00' };
    const merged = mergeOptionGreeksIntoMarketDto(dto, message);
    expect(merged.context.i.c).toEqual({
      M2509: [
        {
          exp: '250915',
          ua: '2025-08-01T02:35:00.000Z',
          s: {
            '3000': { c: { a: 11, iv: 20, cc: 'm2509-C-3000' }, p: { a: 5 } },
            '3100': { c: null, p: { a: 90 } },
          },
        },
      ],
      M2511: [november],
    });
    expect(merged.context.i.i).toBe(dto.context.i.i);
    expect(september.s['3000'].c.a).toBe(10);
  });

  it("reach a month's options that end in the month before, not those of the next month", () => {
    const [may, june] = ['20260424', '20260525'].map((exp) => ({
      exp,
      s: { '3000': { c: { a: 10 }, p: null } },
    }));
    const data = { context: { i: { i: [], c: { CU2605: may, CU2606: june } } } } as unknown as typeof dto;
    const merged = mergeOptionGreeksIntoMarketDto(data, { optiongreeks: greeks, expiry_month: '2605' });
    expect(merged.context.i.c).toMatchObject({
      CU2605: [{ s: { '3000': { c: { a: 11 } } } }],
      CU2606: [june],
    });
    const fund = { context: { i: { i: [], c: { 510050: [may, june] } } } } as unknown as typeof dto;
    const ofMay = mergeOptionGreeksIntoMarketDto(fund, { optiongreeks: greeks, expiry_month: '2605' });
    expect(ofMay.context.i.c).toMatchObject({ 510050: [may, { s: { '3000': { c: { a: 11 } } } }] });
  });

  it('change nothing when there are none', () => {
    expect(mergeOptionGreeksIntoMarketDto(dto, { optiongreeks: {} })).toBe(dto);
    expect(mergeOptionGreeksIntoMarketDto(dto, {})).toBe(dto);
  });
});

it('takes live prices of the underlyings, in any case of letters', () => {
  const merged = mergeLastPricesIntoMarketDto(
    dto,
    new Map([
      ['m2511', 3060],
      ['m2509', 0],
    ]),
  );
  expect(merged.context.i.i).toEqual([
    { s: 'M2509', l: 3010 },
    { s: 'M2511', l: 3060 },
  ]);
  expect(mergeLastPricesIntoMarketDto(dto, new Map([['M2509', 3010]]))).toBe(dto);
  const live = mergeDataviewIntoMarketDto(dto, { value: 0, ask: 3012, bid: '3011' });
  expect(live.context.i.i[0]).toEqual({ s: 'M2509', l: 3010, a: 3012 });
  expect(mergeDataviewIntoMarketDto(dto, null)).toBe(dto);
});

it.each([
  [0, 'oi', undefined, undefined, '0'],
  [0, 'volume', undefined, undefined, '-'],
  [Number.NaN, 'iv', undefined, undefined, '--'],
  [-1, 'bid', 2, 0.005, '-'],
  [1.5, 'bid', 2, 0.005, '1.500'],
  [20.123, 'iv', undefined, undefined, '20.12'],
])('writes %s in the column %s', (value, key, precision, move, text) => {
  expect(formatOptionQuoteColumn(value, { key }, precision, move)).toBe(text);
});

it('shows missing figures as 0', () => {
  expect(mapOptionQuoteDtoToQuoteData({ a: 1, o: null })).toMatchObject({ ask: 1, oi: 0, contract_code: '' });
  expect(mapOptionQuoteDtoToQuoteData(null)).toBeNull();
});

describe('saved columns', () => {
  const defaults = getDefaultOptionChainColumnConfig();
  const keys = (config: unknown) => normalizeOptionChainColumnConfig(config).map((column) => column.key);

  it('keep their order and visibility', () => {
    const saved = defaults.map(({ key }, i) => ({ key, order: i === 0 ? 99 : i, visible: i !== 2 }));
    const config = normalizeOptionChainColumnConfig(saved);
    expect(config.at(-1)).toMatchObject({ key: defaults[0]?.key, order: defaults.length - 1 });
    expect(config.filter((column) => !column.visible).map((column) => column.key)).toEqual([
      defaults[2]?.key,
    ]);
    expect(toCallMirroredOptionChainColumnConfig(toPutMirroredOptionChainColumnConfig(config))).toEqual(
      config,
    );
  });

  it('of another version give way to the defaults', () => {
    const all = defaults.map((column) => column.key);
    for (const config of [null, defaults.slice(1), [...defaults.slice(1), { key: 'gone' }]]) {
      expect(keys(config)).toEqual(all);
    }
  });
});
