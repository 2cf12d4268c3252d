/*
 * Checks TimeScale with each of the three strategies against a small in-memory source whose bars
 * are given as minutes after START. Half the cases begin with hundredBars, whose numbers come out
 * even: 100 bars of 8 pixels fill the 800 that remain of 808 after the default padding. The cases
 * on pauses and closed hours bring their own bars.
 */
import { expect, test } from 'vitest';
import type { TimeSource } from '../contract';
import {
  ContinuousTimeScaleStrategy,
  createMarketTimeScaleStrategy,
  LogicalTimeScaleStrategy,
} from './strategies';
import { TimeScale } from './time-scale';

const START = Date.UTC(2026, 2, 2, 1);
const MINUTE = 60_000;

/**
 * Length and times are read from `minutes` at each call, so a test can push a bar later, as new
 * data would come in.
 */
function sourceOf(minutes: number[]): TimeSource & { minutes: number[] } {
  return {
    minutes,
    revision: 1,
    get length() {
      return this.minutes.length;
    },
    timeAt(index) {
      return START + this.minutes[index]! * MINUTE;
    },
    copyTimes() {},
    findIndexAtOrAfter(time) {
      const index = this.minutes.findIndex((minute) => START + minute * MINUTE >= time);
      return index < 0 ? this.minutes.length : index;
    },
  };
}
const everyMinute = (count: number) => sourceOf(Array.from({ length: count }, (_, at) => at));

const hundredBars = () =>
  new TimeScale({
    width: 808,
    source: everyMinute(100),
    strategy: LogicalTimeScaleStrategy,
    barSpacing: 8,
    rightOffsetBars: 0,
  });

test('the latest bar stands at the right edge, and stays there when the plot grows', () => {
  const scale = hundredBars();
  expect([99, 90].map((index) => scale.logicalToCoordinate(index))).toEqual([800, 728]);
  // 800 pixels hold 100 bars of 8, so the left edge lies at 99 - 100 = -1.
  expect(scale.visibleRange).toEqual({ from: -1, to: 99 });
  scale.setWidth(408);
  expect([scale.barSpacing, scale.logicalToCoordinate(99)]).toEqual([4, 400]);
});

test('fits all bars, and zooms around a place', () => {
  const scale = hundredBars();
  scale.fitContent();
  expect([0, 99].map((index) => scale.logicalToCoordinate(index))).toEqual([expect.closeTo(0), 800]);
  scale.setVisibleLogicalRange({ from: -1, to: 99 });
  scale.zoomAt(400, 2);
  // At 16 pixels a bar, index 49 stays at 400 and the right edge is 49 + 400 / 16 = 74.
  expect([49, 74].map((index) => scale.logicalToCoordinate(index))).toEqual([400, 800]);
  scale.setVisibleLogicalRange({ from: 10, to: 12 });
  // Two bars across 800 pixels would need 400 each; the limit of 100 wins, and the range's end
  // stays at the edge.
  expect(scale.barSpacing).toBe(100);
  expect(scale.logicalToCoordinate(12)).toBe(800);
  scale.zoomAt(100, 3);
  expect(scale.logicalToCoordinate(12)).toBe(800);
});

test('a small movement still follows the latest bar', () => {
  const scale = hundredBars();
  // 0.8 pixels are 0.1 bar, within the tolerance of 0.25; with 4 more it is 0.6.
  scale.panByPixels(0.8);
  expect(scale.isAtRightEdge()).toBe(true);
  scale.panByPixels(4);
  expect(scale.isAtRightEdge()).toBe(false);
});

test('times and places belong together, also between bars and beyond them', () => {
  const scale = hundredBars();
  for (const minute of [-5, 0, 10.5, 99, 120]) {
    const time = START + minute * MINUTE;
    expect(scale.timeToLogical(time)).toBeCloseTo(minute);
    expect(scale.coordinateToTime(scale.timeToCoordinate(time)!)).toBe(time);
  }
  expect([scale.containsTime(START), scale.containsTime(START + 1)]).toEqual([true, false]);
  expect(() => scale.setVisibleTimeRange({ from: START, to: START })).toThrow('ordered Unix millisecond');
});

test('an axis without bars has nothing to show', () => {
  const source = sourceOf([]);
  const scale = new TimeScale({ width: 800, source, strategy: LogicalTimeScaleStrategy });
  expect(scale.setVisibleLogicalRange({ from: 0, to: 5 })).toBe(false);
  expect([scale.visibleRange, scale.visibleTimeRange]).toEqual([{ from: 0, to: 0 }, undefined]);
  scale.setWidth(200);
  // With no bars there is nothing to keep in view, so 7, the default spacing, outlasts the new
  // width.
  expect(scale.barSpacing).toBe(7);
});

test('continuous time gives a pause the room that it takes', () => {
  const source = sourceOf([0, 1, 2, 5]);
  const scale = new TimeScale({ width: 800, source, strategy: ContinuousTimeScaleStrategy, barSpacing: 10 });
  const places = [0, 1, 2, 5].map((_, index) => scale.logicalToCoordinate(index));
  expect(places.map((place) => Math.round(place - places[0]!))).toEqual([0, 10, 20, 50]);
  // Halfway through the pause from minute 2 to 5: 2 + 1.5 / 3.
  expect(scale.timeToLogical(START + 3.5 * MINUTE)).toBeCloseTo(2.5);
});

test('the first bars after an empty axis keep their width, whatever their distance', () => {
  const source = sourceOf([0]);
  const scale = new TimeScale({ width: 800, source, strategy: ContinuousTimeScaleStrategy, barSpacing: 10 });
  // One bar alone gives an interval of 1 ms; the second makes it three minutes, and dataChanged
  // has to rescale the pixels for it.
  source.minutes.push(3);
  scale.dataChanged(1);
  expect(scale.barSpacing).toBeCloseTo(10);
});

test('closed hours take no room, and have no place', () => {
  // Open for the first ten minutes of every hour.
  const strategy = createMarketTimeScaleStrategy({
    isTradingTime: (time) => (time - START) % (60 * MINUTE) < 10 * MINUTE,
    timeToTradingTime(time) {
      const [hour, rest] = [Math.floor((time - START) / (60 * MINUTE)), (time - START) % (60 * MINUTE)];
      return rest < 10 * MINUTE ? hour * 10 * MINUTE + rest : undefined;
    },
    tradingTimeToTime: (open) =>
      START + Math.floor(open / (10 * MINUTE)) * 60 * MINUTE + (open % (10 * MINUTE)),
  });
  // Minute 60 opens the second hour and is trading minute 10, right after 9.
  const source = sourceOf([7, 8, 9, 60, 61]);
  const scale = new TimeScale({ width: 800, source, strategy, barSpacing: 10 });
  const places = [0, 1, 2, 3, 4].map(
    (index) => scale.logicalToCoordinate(index) - scale.logicalToCoordinate(0),
  );
  expect(places.map(Math.round)).toEqual([0, 10, 20, 30, 40]);
  expect(scale.timeToCoordinate(START + 30 * MINUTE)).toBeUndefined();
});
