import { describe, expect, it } from 'vitest';
import type { DevlensEpisode, DevlensFeed, DevlensLeg } from '@/http/deviations/deviations-contract';
import { guideTerms } from '../help/deviation-guide';
import { COLUMN_TIPS } from '../table/column-tips';
import { displayState, episodeLabel, isCurrent, shortEpisodeLabel } from './event-state';
import { detectorLabel, money, number } from './event-texts';
import { payoff } from './payoff';
import { placeBlips } from './radar-blips';

const feed = (state: string, age: number): DevlensFeed => ({
  as_of: { state, last_tick_ms: 1_000_000 - age * 1000 },
  data: [],
});

it.each([
  ['a running scan with fresh prices', feed('live', 30), false, 'live'],
  ['prices that are late', feed('live', 31), false, 'stale'],
  ['a closed market, however old its prices', feed('closed', 9999), false, 'closed'],
  ['a scan that has not begun', feed('preparing', 9999), false, 'preparing'],
  ['a state without a name', feed('paused', 1), false, 'stale'],
  ['nothing yet', undefined, false, 'preparing'],
  ['a lost connection over old data', feed('live', 1), true, 'unavailable'],
])('shows %s', (_, given, unavailable, state) => {
  expect(displayState(given, 1_000_000, 30, unavailable)).toBe(state);
});

it.each([
  ['live', 'live', true, '仍观察到', '仍观察到'],
  ['closed', 'live', false, '本轮未再观察到', '未再观察到'],
  ['stale_live', 'live', false, '当前无法确认', '当前无法确认'],
  ['live', 'stale', false, '末次观测 · 当前无法确认', '当前无法确认'],
  ['closed', 'closed', false, '末次已结束观察 · 非实时', '当前无法确认'],
] as const)('calls a %s event current only while the scan is %s', (status, state, current, full, short) => {
  expect(isCurrent({ status }, state)).toBe(current);
  expect([episodeLabel({ status }, state), shortEpisodeLabel({ status }, state)]).toEqual([full, short]);
});

describe('the payoff at expiry', () => {
  const leg = (strike: number, px: number, side: 'ask' | 'bid', qty = 1): DevlensLeg => ({
    strike,
    px,
    side,
    qty,
    opt: 'C',
  });

  it('takes the fee once from a bought spread', () => {
    const plot = payoff([leg(100, 5, 'ask'), leg(110, 2, 'bid')], 10, 3);
    expect(plot).toMatchObject({
      points: [
        [95, -33],
        [100, -33],
        [110, 67],
        [115, 67],
      ],
      low: -33,
      high: 67,
    });
  });

  it.each([
    [300, [285, 300, 315]],
    [5, [4.5, 5, 5.5]],
    [0.2, [0, 0.2, 0.7]],
  ])('draws around a single strike of %d', (strike, prices) => {
    expect(payoff([leg(strike, 1, 'ask')], 1, 0)?.points.map(([price]) => price)).toEqual(prices);
  });

  it('draws nothing from incomplete figures', () => {
    expect([
      payoff([], 10, 3),
      payoff([leg(100, 5, 'ask', 0)], 10, 3),
      payoff([leg(100, Number.NaN, 'ask')], 10, 3),
      payoff([leg(100, 5, 'ask')], undefined, 3),
    ]).toEqual([undefined, undefined, undefined, undefined]);
  });
});

it('puts the largest current deviations nearest to the centre, each event always in one direction', () => {
  const radius = (net_cny: number, status = 'live') => {
    const [blip] = placeBlips([{ id: 'a', net_cny, status, tier: 'net' } as DevlensEpisode], 'live');
    const { x, y } = blip!;
    expect(Math.round((Math.atan2(y - 120, x - 120) * 180) / Math.PI)).toBe(97);
    return Math.round(Math.hypot(x - 120, y - 120));
  };
  expect([radius(-600), radius(300), radius(100), radius(9999, 'closed')]).toEqual([35, 65, 88, 102]);
});

it('writes what is not known as a dash', () => {
  expect([
    money(Number.POSITIVE_INFINITY),
    money(-12.3),
    money(5),
    number(-3.456),
    number(undefined),
  ]).toEqual(['—', '-¥12.30', '¥5.00', '-3.46', '—']);
  expect(detectorLabel('new_kind')).toBe('new_kind');
});

it('explains every head of the table that has a tip', () => {
  const counts = Object.values(COLUMN_TIPS).map(({ terms }) => terms.length);
  expect(counts).toEqual([3, 1, 3, 2, 3, 1, 5, 2, 3]);
  expect(guideTerms('structures', ['missing'])).toEqual([]);
});
