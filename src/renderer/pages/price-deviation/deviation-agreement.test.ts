import { expect, it } from 'vitest';
import type { DevlensLeg } from '@/http/deviations/deviations-contract';
import { devlensApi } from '@/http/deviations/devlens-api';
import { serveResearch } from '@/local-market/service/testing/serve-research';
import { parseTime } from '@/shared-core/clock';
import { displayState, isCurrent } from './model/event-state';

let now = 0;
const market = serveResearch(() => now);
const { signal } = new AbortController();
const UNDERLYINGS: Readonly<Record<string, string>> = { IO: 'IF', MO: 'IM', HO: 'IH' };

/** What the page says of the scan at that time, and the events that it calls current. */
async function showAt(time: string) {
  now = parseTime(`2026-03-18 ${time}`) ?? Number.NaN;
  const feed = await devlensApi.episodes(signal, ['legs', 'economics']);
  expect(feed.data.length).toBeGreaterThan(0);
  const state = displayState(feed, now, 60, false);
  return { state, events: feed.data.filter((event) => isCurrent(event, state)) };
}

it('deals the legs of an event at the prices of the option chain', async () => {
  const { state, events } = await showAt('10:35:00');
  expect(state).toBe('live');
  expect(events.length).toBeGreaterThan(0);
  for (const { id, sym, series, detector, net_cny, legs = [], economics } of events) {
    const chain = await market.chain(UNDERLYINGS[sym] ?? sym, series.slice(-4));
    const quoteOf = ({ strike, opt }: DevlensLeg) => chain.quote(strike, opt);
    expect(legs.map(({ px }) => px)).toEqual(legs.map((leg) => quoteOf(leg)[leg.side]));
    const dealt = legs.reduce((sum, { side, qty, px }) => sum + (side === 'bid' ? 1 : -1) * qty! * px!, 0);
    // A single option is exercised at once.
    const [leg] = legs;
    const exercised = detector === 'single_leg_intrinsic' ? Math.abs(quoteOf(leg!).fwd - leg!.strike) : 0;
    expect(net_cny).toBeCloseTo((dealt + exercised) * chain.multiplier - economics!.fee_cny!, 2);

    expect(await devlensApi.legs(id, signal)).toEqual(legs);
    expect(await devlensApi.economics(id, signal)).toEqual(economics);
  }
});

it.each(['11:31:00', '15:01:00'])('calls no event current at %s', async (time) => {
  expect(await showAt(time)).toEqual({ state: 'closed', events: [] });
});
