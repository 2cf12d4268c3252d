import { expect, it } from 'vitest';
import { ApiError } from '@/http/client/api-error';
import type { GexReplayFrame } from '@/http/gamma/gamma-contract';
import { buildAxisTicks, buildRailMarks, nearestRailMark, resolveRailDomain } from './rail';
import { isTransientReplayUnavailable } from './use-replay-controller';

const framesAt = (...clocks: string[]) => clocks.map((ts) => ({ ts }) as GexReplayFrame);
const hours = (from: number, to: number) =>
  framesAt(
    ...Array.from({ length: (to - from) * 10 + 1 }, (_, i) => {
      const minute = from * 60 + i * 6;
      return [Math.floor(minute / 60) % 24, minute % 60]
        .map((part) => String(part).padStart(2, '0'))
        .join(':');
    }),
  );
const event = (kind: string, ts: string) => ({ kind, ts, sym: 'M' });

it('places marks at their frames, and gives tags first to those that matter', () => {
  const frames = hours(9, 15);
  const domain = resolveRailDomain(frames, null);
  const events = [
    event('reject_call', '10:00'),
    event('break_up', '10:06'),
    event('iv_low', '11:00'),
    event('flip_up', '12:00'),
  ];
  const marks = buildRailMarks(events.toReversed(), frames, domain, null);
  expect(marks.map(({ ts, tip }) => [ts, tip])).toEqual([
    ['10:00', false],
    ['10:06', true],
    ['12:00', true],
  ]);
  expect(marks[2]?.pct).toBe(50);
  expect([nearestRailMark(marks, 800)?.ts, nearestRailMark(marks, 830)]).toEqual(['10:06', undefined]);
  expect(buildRailMarks(events, [], null, null)[0]?.pct).toBe(50);
});

it('labels whole hours, and leaves out what a break has pushed together', () => {
  const labels = (frames: GexReplayFrame[]) =>
    buildAxisTicks(frames, resolveRailDomain(frames, null)).map(({ label }) => label);
  expect(labels(hours(9, 15))).toEqual(['09:00', '10:00', '11:00', '12:00', '13:00', '14:00', '15:00']);
  expect(labels([...hours(21, 23), ...hours(9, 15)])).toEqual(['21:00', '23:00', '11:00', '13:00', '15:00']);
  expect(labels(framesAt('09:00'))).toEqual([]);
  // Where the rail is short, so that no time covers another.
  const day = hours(9, 15);
  const short = buildAxisTicks(day, resolveRailDomain(day, null), 150);
  expect(short.map(({ label }) => label)).toEqual(['09:00', '11:00', '13:00', '15:00']);
});

it.each([
  ['UNAVAILABLE', 'WARMING_UP', true],
  ['UNAVAILABLE', 'GONE', false],
  ['404', 'WARMING_UP', false],
])('waits for data that are %s because of %s: %s', (code, reason, isTransient) => {
  expect(isTransientReplayUnavailable(new ApiError('', { code, result: { reason } }))).toBe(isTransient);
});
