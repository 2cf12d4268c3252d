import { describe, expect, it } from 'vitest';
import type { Instrument } from '@/ctp-trading/records/catalog';
import type { Position } from '@/ctp-trading/records/position';
import type { LiveMarketDto } from '@/shared-core/quotes/market-dto';
import { buildCurveInput, leaveOutUnquoted } from './curve-legs';
import type { PositionRiskEntry } from './risk-context';

const IDS = ['m2609-C-3000', 'm2607-P-2900', 'm2609', 'm2608'];
const instruments = IDS.map((instrumentId) => ({ instrumentId, volumeMultiple: 10 }) as Instrument);

/** Lots above 0 are long; the price is that of one unit. */
const held = (instrumentId: string, lots: number, price: number, change: Partial<Position> = {}) => {
  const position = Math.abs(lots);
  const posDirection = lots > 0 ? 'LONG' : 'SHORT';
  const costs = { openCost: price * position * 10, positionCost: 5 };
  const record = { instrumentId, posDirection, position, openVolume: 99, ...costs, ...change } as Position;
  const context = { productUnd: 'M', expiration: undefined };
  return { position: record, context } as unknown as PositionRiskEntry;
};
const build = (...entries: PositionRiskEntry[]) =>
  buildCurveInput({
    entries,
    productUnd: 'm',
    listedMonths: ['202607', '202609'],
    instruments,
    products: [],
  });

it('prices a leg by the side that remains, whatever was opened since', () => {
  const curve = build(
    held('m2609-C-3000', 2, 90),
    held('m2609-C-3000', 1, 120, { hedgeFlag: 'HEDGE' }),
    held('m2609-C-3000', -1, 200),
  );
  expect(curve?.optionLegs).toEqual([
    expect.objectContaining({ strike: 3000, optionType: 'C', orderSide: 'buy', quantity: 2, price: 100 }),
  ]);
  expect(curve?.leftOut).toEqual([{ instrumentId: 'm2609-C-3000', lots: 1, reason: 'offset' }]);
});

it('knows no cost where the counter names none, and never calls it 0', () => {
  const none = { openCost: 0, positionCost: 0 };
  expect(build(held('m2609', -2, 0, none))?.underlyingLegs[0]).toMatchObject({ price: null, quantity: 2 });
  const half = build(held('m2609', 1, 3000), held('m2609', 1, 0, none));
  expect(half?.underlyingLegs[0]?.price).toBeNull();
  const day = build(held('m2609', 1, 0, { openCost: 0, positionCost: 30_500 }));
  expect(day?.underlyingLegs[0]?.price).toBe(3050);
});

it('leaves out an option that only shares month and strike with one of the chain', () => {
  const curve = build(held('m2609-C-3000', 1, 90), held('m2609-MS-C-3000', -2, 20));
  expect(curve?.optionLegs).toHaveLength(1);
  expect(curve?.leftOut).toEqual([{ instrumentId: 'm2609-MS-C-3000', lots: 2, reason: 'short-series' }]);
});

it('stands on the earliest month with options', () => {
  const read = (...entries: PositionRiskEntry[]) => {
    const curve = build(...entries);
    return curve && [curve.activeExpiration, curve.expirations];
  };
  expect(read(held('m2609-C-3000', 1, 9), held('m2607-P-2900', -1, 9), held('m2608', 1, 9))).toEqual([
    '202607',
    ['202607', '202608', '202609'],
  ]);
  expect(read(held('m2608', 1, 9), held('m2609', 1, 9))).toEqual(['202609', ['202608', '202609']]);
  expect(read(held('m2608', 1, 9))).toEqual(['202607', ['202607', '202608']]);
  expect([read(held('m2609', 1, 9), held('m2609', -1, 8)), read()]).toEqual([undefined, undefined]);
});

describe('what the market data lack', () => {
  const listedMonths = ['202607', '202609'];
  const quoted = {
    '3000': { c: { cc: 'M2609C3000' }, p: {} },
    '2950.0': { c: null, p: { cc: 'm2609-P-2950' } },
  };
  const dto = {
    context: { i: { i: [{ s: 'M2609', cc: 'm2609' }], c: { M2609: { exp: '20260807', s: quoted } } } },
  } as unknown as LiveMarketDto;
  const known = [held('m2609-C-3000', 1, 90), held('m2609-P-2950', -1, 40), held('m2609', -1, 3000)];

  it('is left out of the curve, and no neighbour takes its place', () => {
    // The earliest month has ended, a strike is new, and no options are written on the other future.
    const missing = [held('m2607-P-2900', -1, 9), held('m2609-P-2900', 2, 20), held('m2608', 3, 2990)];
    const curve = leaveOutUnquoted(build(...missing, ...known)!, dto, listedMonths);
    expect(curve).toMatchObject({ activeExpiration: '202609', expirations: ['202609'] });
    expect([...curve!.optionLegs, ...curve!.underlyingLegs].map(({ symbol }) => symbol)).toEqual(
      known.map(({ position }) => position.instrumentId),
    );
    expect(curve!.leftOut.map(({ instrumentId, lots }) => [instrumentId, lots])).toEqual([
      ...[
        ['m2607-P-2900', 1],
        ['m2609-P-2900', 2],
        ['m2608', 3],
      ],
    ]);
    expect(leaveOutUnquoted(build(...missing)!, dto, listedMonths)).toBeUndefined();

    const { c } = dto.context.i;
    const withoutCodes = { context: { i: { i: [{ s: 'M2609' }], c } } };
    expect(leaveOutUnquoted(build(...missing, ...known)!, withoutCodes, listedMonths)).toEqual(curve);
  });

  it('is nothing as a rule', () => {
    const curve = build(...known)!;
    expect(leaveOutUnquoted(curve, dto, listedMonths)).toBe(curve);
  });
});
