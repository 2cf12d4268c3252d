/*
 * Feeds series of bar times to timeAxisTickLabels through a minimal scale and source, and compares
 * the label texts joined by spaces. Bars are spread evenly over the plot, so their number and
 * times decide which period the labels name.
 */
import { expect, test } from 'vitest';
import { DAY_MS, MINUTE_MS, shanghaiTime } from '@/shared-core/clock';
import type { TimeAxis, TimeSource } from '../contract';
import { timeAxisTickLabels } from './time-axis-ticks';

function labels(times: number[], plotWidth = 630, timeZone = 'Asia/Shanghai') {
  const spacing = plotWidth / times.length;
  // Made anew for each call: ticks are cached by scale, and with the revision fixed at 1 a shared
  // scale could return another series' labels.
  const timeScale = {
    visibleRange: { from: 0, to: times.length - 1 },
    logicalToCoordinate: (logical: number) => (logical + 0.5) * spacing,
  } as TimeAxis;
  const source: TimeSource = {
    length: times.length,
    revision: 1,
    timeAt: (at) => times[at]!,
    copyTimes: (from, to, target) => target.set(times.slice(from, to)),
    findIndexAtOrAfter(time) {
      // Past the last bar the answer is the length, not -1; this ends the walk over days.
      const index = times.findIndex((one) => one >= time);
      return index < 0 ? times.length : index;
    },
  };
  const ticks = timeAxisTickLabels({
    timeScale,
    times: source,
    plotWidth,
    timeZone,
    labelWidth: 30,
  });
  return ticks.map(({ text }) => text).join(' ');
}

const bars = (start: number, count: number, step: number) =>
  Array.from({ length: count }, (_, at) => start + at * step);
/**
 * In steps of five minutes the parts of a day end at 11:15 and 15:00.
 */
const sessions = (days: number[], step: number) =>
  days.flatMap((day) => [
    ...bars(shanghaiTime(2026, 8, day, 9, 5), 27, step),
    ...bars(shanghaiTime(2026, 8, day, 13, 35), 18, step),
  ]);

const fridayNight = bars(shanghaiTime(2026, 7, 31, 21, 5), 24, 5 * MINUTE_MS);

// The morning has room for 7 labels and needs 4: full hours give 2, half hours 4, so these are
// named. The long night runs into Saturday, whose bars are passed over in favour of Monday. 2019
// has no label because its first bar lies too close to the left edge.
test.each([
  [
    'a week of minutes',
    [...fridayNight, ...sessions([3, 4, 5, 6, 7], 5 * MINUTE_MS)],
    '08/03 08/04 08/05 08/06 08/07',
  ],
  [
    'a week that begins with a long night',
    [
      ...bars(shanghaiTime(2026, 7, 31, 21, 5), 66, 5 * MINUTE_MS),
      ...sessions([3, 4, 5, 6, 7], 5 * MINUTE_MS),
    ],
    '08/03 08/04 08/05 08/06 08/07',
  ],
  ['a morning', bars(shanghaiTime(2026, 8, 3, 9, 1), 120, MINUTE_MS), '09:30 10:00 10:30 11:00'],
  ['a year of days', bars(shanghaiTime(2025, 6, 2), 370, DAY_MS), '7月 9月 11月 1月 3月 5月'],
  ['years', bars(shanghaiTime(2019, 1, 1), 365 * 6, DAY_MS), '2020 2021 2022 2023 2024'],
  ['one bar', [shanghaiTime(2026, 8, 3, 9, 5)], '09:05'],
  ['none', [], ''],
])('%s', (_, times, expected) => {
  expect(labels(times)).toBe(expected);
});

// One bar is below the least count of two for any period, so its label is a time.
test('times are those of the chart, whatever its zone', () => {
  const morning = [shanghaiTime(2026, 8, 3, 9, 5)];
  expect(labels(morning, 630, 'UTC')).toBe('01:05');
  expect(labels(morning, 630, 'Asia/Kolkata')).toBe('06:35');
  expect(labels(morning, 630, 'America/New_York')).toBe('21:05');
});
