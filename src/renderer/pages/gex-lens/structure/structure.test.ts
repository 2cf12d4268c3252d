/*
 * Checks how structures and replay frames become key levels, freshness labels, chart data and net
 * exposure curves. Most cases start from one live structure with two months and change only the
 * fields they are about. The curve cases build their own frames, because what matters there is the
 * order of clock times across midnight.
 */
import { expect, it } from 'vitest';
import type { GexLiveStructure } from '@/http/gamma/gamma-contract';
import { selectKeyLevelsConfidence, selectKeyLevelsFromLive, selectKeyLevelsHedge } from './key-levels';
import { selectChartStructure, snapshotAsOfLabel } from './live-structure';
import { downsampleTrack, selectNetGexTrack, selectSummedNetGexTrack } from './net-track';

const levels = { call_wall: 4100, put_wall: 3900, gamma_flip: null };
/**
 * The cast lets a test pass a null net, which the field's type doesn't allow.
 */
const month = (code: string, net: number | null) => ({
  code,
  dte: 10,
  gamma_share: 0.5,
  has_gamma: true,
  agg: { ...levels, net_gex_bn: net as number },
});
const strikes = {
  202605: [{ k: 4000, call_gamma_bn: 3, put_gamma_bn: -1 }],
  202606: [{ k: 4000, call_gamma_bn: 1, put_gamma_bn: -5 }],
};
/**
 * `data_asof` is 09:30 at +08:00, half an hour before `updated_at`, so a test can tell which of
 * the two a label uses.
 */
const live: GexLiveStructure = {
  strikes,
  expiries: [month('202605', 2), month('202606', -4)],
  events_by_exp: { 202605: [{ kind: 'break_up', ts: '10:00', sym: 'M' }] },
  spot: 4000,
  updated_at: '2026-03-18T10:00:00+08:00',
  data_asof: '2026-03-18T01:30:00Z',
  market_state: 'open',
  freshness_sec: 20,
  strike_window: { near_spot: 8 },
  hedge_underlying: 'm2605',
  hedge_mult: 10,
  awaiting_session: false,
  replay_date: '2026-03-18',
};
const WRITTEN = Date.parse(live.updated_at);

// The number is the seconds since the structure was written; `freshness_sec` adds to it. 50 + 10 =
// 60 is still good, 50 + 11 = 61 is not. An age of -4 is within the five seconds allowed for
// clocks that differ.
it.each<[string, Partial<GexLiveStructure>, number, string]>([
  ['fresh', {}, -4, '数据良好'],
  ['of a minute', { freshness_sec: 50 }, 10, '数据良好'],
  ['older than a minute', { freshness_sec: 50 }, 11, '稍有延迟'],
  ['written long ago', { freshness_sec: 0 }, 121, '已延迟'],
  ['old when it was written', { freshness_sec: 290 }, 11, '已延迟'],
  ['from the future', {}, -10, '快照时点异常'],
  ['of a closed market', { market_state: 'closed', freshness_sec: 9999 }, 11, '休市 / 最近快照'],
  ['of unknown age', { freshness_sec: -1 }, 0, '时效未知'],
  ['without a zone', { updated_at: '2026-03-18T10:00:00' }, 0, '时效未知'],
])('judges a structure %s', (_name, changes, age, label) => {
  expect(selectKeyLevelsConfidence({ ...live, ...changes }, WRITTEN + age * 1000).label).toBe(label);
});

it('adds up the months where it can, and keeps the levels of one', () => {
  // Net is 2 - 4, calls 3 + 1 and puts -1 - 5, while the walls stay those of 202605.
  expect(selectKeyLevelsFromLive(live, '202605', live)).toEqual({
    callWall: 4100,
    putWall: 3900,
    gammaFlip: null,
    netGexBn: -2,
    callGexBn: 4,
    putGexBn: -6,
    isSummed: true,
  });
  // No month here has a known net, so net and legs fall back to the chosen month.
  const unknown = { ...live, expiries: [month('202605', null)] };
  expect(selectKeyLevelsFromLive(live, '202605', unknown)).toMatchObject({
    netGexBn: 2,
    callGexBn: 3,
    isSummed: false,
  });
  expect(selectKeyLevelsFromLive(live, '202612', live)).toBeNull();
});

it('shows the last structure of an earlier session without its events, and says so', () => {
  const waiting = { ...live, awaiting_session: true };
  // The label takes the time of the data, 01:30 UTC, and not the time of writing.
  expect([snapshotAsOfLabel(live), snapshotAsOfLabel(waiting)]).toEqual([null, '数据截至 03-18 09:30']);
  expect(selectChartStructure(live, '202605').events).toHaveLength(1);
  expect(selectChartStructure(waiting, '202605')).toMatchObject({ events: [], callWall: 4100 });
});

it('turns exposure into lots only where there is a future and a price', () => {
  // A header price of 0 is no price, so the structure's 4000 is used.
  expect(selectKeyLevelsHedge(live, 0)?.spot).toBe(4000);
  expect(selectKeyLevelsHedge({ ...live, hedge_underlying: undefined }, 4000)).toBeNull();
});

it('draws a day up to the frame that is shown, both ends of a long one included', () => {
  const frame = (ts: string, net: number | null) => ({ ts, spot: 1, ...levels, net_gex_bn: net as number });
  const frames = [
    frame('2026-03-17 21:00:00', 1),
    frame('2026-03-18 09:00:00', null),
    frame('2026-03-18 09:05:00', 3),
  ];
  // The present moment, which later refreshes no longer have.
  const shown = frame('2026-03-18 09:02:11', 2);
  // The 09:00 frame has no net and gives no point, and 09:05 lies after the shown frame. The shown
  // frame closes the curve although the list doesn't contain it.
  expect(selectNetGexTrack(frames, shown).map(({ ts, v }) => `${ts} ${v}`)).toEqual([
    '21:00:00 1',
    '09:02:11 2',
  ]);
  // Without dates the evening stands before the morning all the same.
  const bare = [frame('21:00', 1), frame('09:00', 2), frame('09:05', 3)];
  // The chosen frame is in the list too, but must appear only once: the list is cut strictly
  // before it, and then it is added.
  expect(selectNetGexTrack(bare, bare[1]!).map(({ v }) => v)).toEqual([1, 2]);
  // One point more than the limit of 120, so a single one is dropped and the last index is still
  // reached.
  const points = Array.from({ length: 121 }, (_, v) => ({ v, ts: '' }));
  const thinned = downsampleTrack(points);
  expect([thinned.length, thinned[0]?.v, thinned.at(-1)?.v]).toEqual([120, 0, 120]);
});

it('adds up months whose days have other moments, from the evening on', () => {
  const framesOf = (values: Record<string, number>) =>
    Object.entries(values).map(([ts, net]) => ({ ts, spot: 1, ...levels, net_gex_bn: net }));
  // The second month starts only in the morning, and the third has no frames and must add nothing.
  const months = [
    framesOf({ '2026-03-17 21:00:00': 1, '2026-03-18 00:10:00': 3, '2026-03-18 09:10:00': 5 }),
    framesOf({ '2026-03-18 09:05:00': -10 }),
    [],
  ];
  // Only the time of the `until` frame counts here; its net of 0 doesn't enter the sum.
  const texts = (until?: string) =>
    selectSummedNetGexTrack(months, until ? framesOf({ [until]: 0 })[0] : null).map(
      ({ ts, v }) => `${ts} ${v}`,
    );
  // At 09:05 the first month still counts with its 3 from 00:10, so 3 - 10 = -7. At 09:10 it moves
  // to 5 while the second stays at -10, which gives -5.
  expect(texts()).toEqual(['21:00:00 1', '00:10:00 3', '09:05:00 -7', '09:10:00 -5']);
  expect(texts('2026-03-18 00:10:00')).toEqual(['21:00:00 1', '00:10:00 3']);
});
