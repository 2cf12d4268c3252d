// @vitest-environment happy-dom
import { cleanup, fireEvent, render } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { shanghaiTime } from '@/shared-core/clock';
import { DailyActiveTracker } from './DailyActiveTracker';
import { resolvePageKey } from './page-keys';

const sent: Record<string, unknown>[] = [];
vi.mock('@/analytics/product-events', () => ({
  dispatchAnalyticsEvent: (event: string, properties: object) => sent.push({ event, ...properties }),
}));

const MINUTE = 60_000;
beforeEach(() => {
  vi.useFakeTimers({ now: shanghaiTime(2027, 1, 5, 10) });
  localStorage.clear();
  sent.length = 0;
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const draw = (pathname: string, userId: string | undefined = 'u1') => (
  <DailyActiveTracker pathname={pathname} platform="desktop" userId={userId} ready={userId !== undefined} />
);
const names = () => sent.splice(0).map(({ event, page_key }) => [event, page_key].filter(Boolean).join(' '));
const work = (minutes: number) => {
  for (let minute = 0; minute < minutes; minute += 0.5) {
    fireEvent.keyDown(window, { key: 'a' });
    vi.advanceTimersByTime(MINUTE / 2);
  }
};

it.each([
  ['/gex/lens/m2705', '/gex/lens'],
  ['/market/', '/market'],
  ['/trade/m2705/option-chain/', '/trade/[code]/option-chain'],
  ['/', undefined],
  ['/login', undefined],
])('counts %s as %s', (path, key) => {
  expect(resolvePageKey(path)).toBe(key);
});

it('reports each user once a day for the app and for each page, in whatever window', () => {
  const { rerender } = render(draw('/market'));
  expect(names()).toEqual(['daily_active', 'page_daily_active /market']);
  rerender(draw('/flow/ranking'));
  rerender(draw('/market'));
  rerender(draw('/market', 'u2'));
  rerender(draw('/market', 'u1'));
  expect(names()).toEqual(['page_daily_active /flow/ranking', 'daily_active', 'page_daily_active /market']);
  render(draw('/market'));
  expect(names()).toEqual([]);
});

it('reports a day’s use once the day is over, without the time in which nobody did anything', () => {
  vi.setSystemTime(shanghaiTime(2027, 1, 5, 23, 30));
  const { rerender } = render(draw('/market'));
  work(5);
  vi.advanceTimersByTime(15 * MINUTE);
  rerender(draw('/volatility/cloud'));
  work(20);
  const dwell = sent.filter(({ event }) => event === 'page_daily_dwell');
  expect(dwell.map((entry) => [entry.page_key, entry.duration_ms, entry.daily_active_date])).toEqual([
    ['/market', 5.5 * MINUTE, '2027-01-05'],
    ['/volatility/cloud', 10 * MINUTE, '2027-01-05'],
  ]);
});
