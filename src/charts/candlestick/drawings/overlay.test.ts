import { expect, test, vi } from 'vitest';
import type { YAxis } from '../axis/axis-contract';
import type { Bar } from '../bar';
import type { ChartPoint, ChartStore, OverlayTemplate } from '../contract';
import { magnetValue } from './magnet';
import { OverlayImp } from './overlay';

const overlay = (template: Partial<OverlayTemplate> = {}) => new OverlayImp({ name: 'test', ...template });
const place = (one: OverlayImp, point: ChartPoint) => {
  one.stepDrawingModeEventMoveForDrawing(point);
  one.nextStep();
};

test.each([
  [2, 1],
  [3, 2],
])('with %i steps it is finished by %i points', (totalStep, points) => {
  const one = overlay({ totalStep });
  for (let placed = 0; placed < points; placed++) {
    expect(one.isDrawing()).toBe(true);
    place(one, { value: placed });
  }
  expect(one.isDrawing()).toBe(false);
});

test('points that are given finish it, and nobody else says how far it has come', () => {
  const adjust = vi.fn();
  const one = overlay({ performEventPressedMove: adjust });
  one.override({ ...{ currentStep: -1 }, id: 'a', points: [] });
  expect(one.isDrawing()).toBe(true);
  one.override({ id: 'b', name: 'other', points: [{ value: 1 }, { value: 2 }] });
  expect(one).toMatchObject({ id: 'a', name: 'test', currentStep: -1, points: [{ value: 1 }, { value: 2 }] });
  expect(adjust).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ performPointIndex: 1 }));
});

test.each([
  [{ zLevel: 3 }, { sort: true, draw: true }],
  [{ visible: false }, { sort: false, draw: true }],
  [{ points: [{ value: 2 }] }, { sort: false, draw: true }],
  [{ points: [{ value: 1 }] }, { sort: false, draw: false }],
  [{ styles: { line: { color: 'red' } } }, { sort: false, draw: true }],
  [{ lock: true }, { sort: false, draw: false }],
])('a change of %j asks for %j', (change, expected) => {
  const one = overlay({ points: [{ value: 1 }], styles: { line: { size: 2 } } });
  one.override(change);
  expect(one.shouldUpdate()).toEqual(expected);
  expect(one.styles?.line?.size).toBe(2);
});

/** Bars of one minute from 0 on, as far as anybody asks. */
const minutes = {
  timestampToDataIndex: (time: number) => Math.floor(time / 60_000),
  timestampToFloatIndex: (time: number) => time / 60_000,
  dataIndexToTimestamp: (index: number) => index * 60_000,
  floatIndexToTimestamp: (index: number) => index * 60_000,
} as ChartStore;

test('as a whole it moves from where it was pressed, times and values alike', () => {
  const start = [
    { timestamp: 120_000, dataIndex: 2, value: 10 },
    { timestamp: 300_000, dataIndex: 5, value: 20 },
  ];
  const one = overlay({ points: start });
  one.eventPressedOtherMove({ dataIndex: 9, value: 9 }, minutes);
  expect(one.points).toEqual(start);
  one.startPressedMove({ dataIndex: 3, value: 15 });
  one.eventPressedOtherMove({ dataIndex: 10, value: 12 }, minutes);
  expect(one.points).toEqual([
    { timestamp: 540_000, dataIndex: 9, value: 7 },
    { timestamp: 720_000, dataIndex: 12, value: 17 },
  ]);
  one.eventPressedOtherMove({ dataIndex: 3, value: 15 }, minutes);
  expect(one.points).toEqual(start);
  one.eventPressedPointMove({ value: 11 }, 0);
  expect(one.points).toEqual([{ ...start[0], value: 11 }, start[1]]);
});

const bar: Bar = { timestamp: 0, open: 104, close: 100, high: 110, low: 90 };
/** A pixel a value, upwards. */
const axis = {
  reverse: false,
  convertToPixel: (value: number) => -value,
  convertFromPixel: (y: number) => -y,
};
const reversed = { reverse: true, convertToPixel: Number, convertFromPixel: Number };

test.each([
  ['weak_magnet', 115, 110],
  ['weak_magnet', 120, 120],
  ['weak_magnet', 83, 90],
  ['weak_magnet', 80, 80],
  ['strong_magnet', 150, 110],
  ['strong_magnet', 10, 90],
  ['weak_magnet', 107, 110],
  ['weak_magnet', 106.9, 104],
  ['weak_magnet', 102, 100],
  ['weak_magnet', 95, 100],
  ['weak_magnet', 94, 90],
])('the magnet %s draws %d to %d', (mode, value, expected) => {
  for (const yAxis of [axis, reversed] as Pick<YAxis, 'reverse' | 'convertToPixel' | 'convertFromPixel'>[]) {
    expect(magnetValue(value, bar, yAxis, { mode, modeSensitivity: 8 })).toBe(expected);
  }
});
