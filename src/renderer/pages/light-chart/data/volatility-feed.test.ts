import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { chartApi } from '@/http/charts/chart-api';
import { parseSessionConfig } from '@/shared-core/calendar/session-config';
import { TradingHours } from '@/shared-core/calendar/trading-hours';
import { formatTime, parseTime, SECOND_MS } from '@/shared-core/clock';
import type { StreamRecord } from '@/shared-realtime/subscription-filter';
import type { KlineSeries } from '../../../shared/candles/loader/kline-series';
import { VolatilityFeed, type VolatilityKind, type VolatilityPoint } from './volatility-feed';

const SESSION = '0900-1015,1030-1130,1330-1500';
const at = (time: string) => parseTime(`2026-03-18 ${time}`)!;
const SERIES = { atmvTicker: 'M2605', symbolId: 'OPT_DCE_M', exp: '202605', exchange: 'DCE' };

beforeEach(() => {
  vi.useFakeTimers({ now: at('10:00:30') });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function createFeed(freq: string) {
  const take = vi.fn((_kind: VolatilityKind, _points: readonly VolatilityPoint[]) => {});
  let send = (_record: StreamRecord) => {};
  const feed = new VolatilityFeed(
    {
      series: { ...SERIES, freq } as KlineSeries,
      from: at('09:00:00'),
      hours: TradingHours.of({ session: SESSION })!,
      sessions: parseSessionConfig(SESSION),
    },
    {
      subscribe(_source, _filter, listener) {
        send = listener;
        return () => {};
      },
      onLinked: () => () => {},
    },
    take,
  );
  return { feed, take, send: (record: StreamRecord) => send(record) };
}

/** The service knows a volatility of 10 for each full minute, and a skew of 1. */
function open() {
  const asked: string[] = [];
  const answer =
    (value: number) => async (_ticker: string, _resolution: string, from: number, to: number) => {
      if (value === 10) asked.push([from, to].map((time) => formatTime(time * SECOND_MS, 'HH:mm')).join(' '));
      const times = Array.from({ length: Math.floor((to - from) / 60) + 1 }, (_, index) => from + index * 60);
      const known = times.filter(
        (time) => time * SECOND_MS <= Date.now() && time * SECOND_MS > at('09:00:00'),
      );
      const pairs = known.map((time): [string, number] => [formatTime(time * SECOND_MS), value]);
      // What is no value at a time takes no other with it.
      return {
        data: [null, ['soon', 99], [null, 99], ['2026-03-18 09:30:00', null], ...pairs] as typeof pairs,
      };
    };
  vi.spyOn(chartApi, 'getAtmvHistory').mockImplementation(answer(10));
  vi.spyOn(chartApi, 'getSkewHistory').mockImplementation(answer(1));
  const shown = { volatility: new Map<string, number>(), skew: new Map<string, number>(), rv: new Map() };
  const { feed, take, send } = createFeed('1m');
  take.mockImplementation((kind, points) => {
    for (const { time, value } of points) shown[kind].set(formatTime(time, 'HH:mm'), value);
  });
  const tell = (time: string, atmv: number, skew = 1) => {
    vi.setSystemTime(at(time));
    send({ tm: at(time) / SECOND_MS, atmv, skew });
  };
  return { feed, asked, shown, tell };
}

it('shows live values until the history knows better, and fetches what was missed', async () => {
  const { feed, asked, shown, tell } = open();
  const stop = feed.start();
  await vi.advanceTimersByTimeAsync(0);
  expect([shown.volatility.size, shown.volatility.get('10:00')]).toEqual([60, 10]);
  // A skew so soon after the opening is too thin.
  expect([...shown.skew.keys()][0]).toBe('09:11');

  tell('10:00:40', 12);
  expect(shown.volatility.get('10:01')).toBe(12);
  await vi.advanceTimersByTimeAsync(25 * SECOND_MS);
  expect([shown.volatility.get('10:01'), asked.at(-1)]).toEqual([10, '09:59 10:01']);

  // The machine has slept.
  tell('10:01:30', 13);
  tell('10:40:10', 14);
  await vi.advanceTimersByTimeAsync(0);
  expect([shown.volatility.get('10:35'), shown.volatility.get('10:41')]).toEqual([10, 14]);

  // A volatility of 0 is none, and outside of the sessions nothing is drawn.
  tell('10:40:20', 0);
  tell('12:00:00', 15);
  expect([shown.volatility.get('10:41'), shown.volatility.has('12:00')]).toEqual([14, false]);
  stop();
  expect(vi.getTimerCount()).toBe(0);
});

it('puts the value of a day at its date, whatever clock time stands beside that', async () => {
  const data: [string, number][] = [
    ['2026-03-17', 1],
    ['2026-03-18 15:00:00', 2],
  ];
  for (const request of ['getAtmvHistory', 'getSkewHistory', 'getRv22History'] as const)
    vi.spyOn(chartApi, request).mockResolvedValue({ data });
  const { take, feed } = createFeed('1D');
  const stop = feed.start();
  await vi.advanceTimersByTimeAsync(0);
  const days = [
    { time: Date.UTC(2026, 2, 17), value: 1 },
    { time: Date.UTC(2026, 2, 18), value: 2 },
  ];
  expect(take).toHaveBeenCalledWith('volatility', days, true);
  stop();
});

it.each([
  ['1D', '10:00:30'],
  ['1m', '16:00:00'],
])('asks again for a history that did not come, by %s at %s', async (freq, now) => {
  vi.setSystemTime(at(now));
  const data: [string, number][] = [['2026-03-18 14:00:00', 12]];
  for (const request of ['getAtmvHistory', 'getSkewHistory', 'getRv22History'] as const)
    vi.spyOn(chartApi, request).mockRejectedValueOnce(new Error('502')).mockResolvedValue({ data });
  const { take, feed } = createFeed(freq);
  const stop = feed.start();
  await vi.advanceTimersByTimeAsync(0);
  expect(take).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(30 * SECOND_MS);
  expect(take).toHaveBeenCalledWith('volatility', [expect.objectContaining({ value: 12 })], true);
  stop();
  expect(vi.getTimerCount()).toBe(0);
});
