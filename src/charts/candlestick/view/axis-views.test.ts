import { expect, test, vi } from 'vitest';
import type { YAxis } from '../axis/axis-contract';
import type { Indicator } from '../contract';
import { IndicatorImp } from '../indicators/indicator';
import { CrosshairHorizontalLabelView, CrosshairVerticalLabelView } from './crosshair-label-views';
import { IndicatorLastValueView } from './indicator-last-value-view';
import { drawnPane } from './testing/drawn-pane';
import { XAxisView } from './x-axis-view';
import { YAxisView } from './y-axis-view';

vi.mock('@/charts/surface/text-width', () => ({ textWidth: (text: string) => text.length * 6 }));

/** An axis of 200 pixels with a figure every 40 of them. */
function drawAxis(lastValue: number | undefined, isFolded: boolean) {
  const indicator = new IndicatorImp({ name: 'VOL', figures: [{ key: 'v', type: 'bar' }] });
  indicator.result = [{ v: lastValue }];
  const level = (value: number) => 200 - value * 2;
  const same = (value: number) => value;
  const axis = {
    isFromZero: () => true,
    getRange: () => ({}),
    convertToNicePixel: level,
    valueToRealValue: same,
    realValueToDisplayValue: same,
    displayValueToText: String,
    getIndicators: () => [indicator],
    getTicks: () => [20, 40, 60, 80].map((value) => ({ coord: level(value), value, text: `${value}` })),
  } as unknown as YAxis & { getIndicators(): Indicator[] };
  const bars = [{ timestamp: 0, open: 1, high: 1, low: 1, close: 1 }];
  const pane = drawnPane({ bars, isFolded, styles: { indicator: { lastValueMark: { show: true } } } });
  const labels = new IndicatorLastValueView(
    pane.widget,
    axis,
    () => [],
    () => [],
  );
  const view = new YAxisView(pane.widget, axis, () => labels.getCovered());
  return [view, labels].map((one) => pane.draw(one).flatMap(({ text }) => text ?? []));
}

test.each([
  ['beside no label', undefined, false, ['20', '40', '60', '80'], []],
  ['that a label covers by half', 43, false, ['20', '60', '80'], ['43']],
  ['between two figures', 50, false, ['20', '40', '60', '80'], ['50']],
  ['in a folded pane, which has no label', 43, true, ['20', '40', '60', '80'], []],
])('an axis writes all figures but those under a label: %s', (_, value, isFolded, figures, label) => {
  expect(drawAxis(value, isFolded)).toEqual([figures, label]);
});

test('the time under the crosshair hides each figure of the axis that it would leave half of', () => {
  const timeTicks = [60, 90, 125, 140].map((coord) => ({ coord, value: 0, text: `0${coord}`.slice(-3) }));
  const crosshair = { paneId: 'candle_pane', realX: 100, timestamp: 0 };
  const pane = drawnPane({ crosshair, timeTicks });
  const label = new CrosshairVerticalLabelView(pane.widget);
  const view = new XAxisView(pane.widget, () => label.getCovered());
  expect(view.isOutdated()).toBe(true);
  expect(pane.draw(view).flatMap(({ text }) => text ?? [])).toEqual(['060', '140']);
  expect(view.isOutdated()).toBe(false);
  crosshair.realX = 60;
  expect(view.isOutdated()).toBe(true);
});

test.each([
  ['with figures', [{ coord: 80, value: 60, text: '60' }], ['50']],
  ['whose figures are switched off', [], []],
])('the crosshair names its value on a second scale %s', (_, ticks, label) => {
  const same = (value: number) => value;
  const axis = {
    isFromZero: () => true,
    isForPrices: () => false,
    getIndicators: () => [],
    getRange: () => ({}),
    convertFromPixel: (y: number) => (200 - y) / 2,
    valueToRealValue: same,
    realValueToDisplayValue: same,
    displayValueToText: String,
    createTicks: () => ticks,
    getTicks: () => ticks,
  } as unknown as ConstructorParameters<typeof CrosshairHorizontalLabelView>[1];
  const pane = drawnPane({ crosshair: { paneId: 'candle_pane', y: 100 } });
  const view = new CrosshairHorizontalLabelView(pane.widget, axis);
  expect(pane.draw(view).flatMap(({ text }) => text ?? [])).toEqual(label);
});
