import { expect, test } from 'vitest';
import { PriceScale } from './price-scale';

const noPadding = { topPaddingRatio: 0, bottomPaddingRatio: 0 };
const linear = (options: Partial<ConstructorParameters<typeof PriceScale>[0]> = {}) =>
  new PriceScale({ height: 100, mode: 'linear', ...options });

test.each([
  [10, 20, 9, 21],
  [0, 10, 0, 11],
  [-10, 10, -12, 12],
  [100, 100, 99.8, 100.2],
])('values from %d to %d are shown with room, but not below zero', (min, max, low, high) => {
  const scale = linear();
  scale.setAutoscaleRange({ min, max });
  expect(scale.visibleRange.min).toBeCloseTo(low, 9);
  expect(scale.visibleRange.max).toBeCloseTo(high, 9);
});

test('margins leave a band free, and a single price stands in its middle', () => {
  const scale = linear({ ...noPadding, scaleMargins: { top: 0.2, bottom: 0.1 } });
  scale.setAutoscaleRange({ min: 0, max: 50 });
  expect([50, 25, 0].map((price) => scale.priceToCoordinate(price))).toEqual([20, 55, 90]);
  expect(scale.coordinateToPrice(55)).toBe(25);
  scale.setAutoscaleRange({ min: 7, max: 7 });
  expect(scale.visibleRange).toEqual({ min: 7, max: 7 });
  expect(scale.priceToCoordinate(1000)).toBe(55);
  expect(() => scale.setScaleMargins({ top: 0.5, bottom: 0.5 })).toThrow('sum < 1');
});

test('moved by hand it stays, until it is automatic again', () => {
  const scale = linear(noPadding);
  scale.setAutoscaleRange({ min: 0, max: 100 });
  scale.zoomAtCoordinate(50, 2);
  expect([scale.visibleRange, scale.autoScale]).toEqual([{ min: 25, max: 75 }, false]);
  scale.panByPixels(100);
  expect(scale.visibleRange).toEqual({ min: 75, max: 125 });
  scale.setAutoscaleRange({ min: 0, max: 200 });
  expect(scale.visibleRange).toEqual({ min: 75, max: 125 });
  scale.setAutoScale(true);
  expect(scale.visibleRange).toEqual({ min: 0, max: 200 });
  expect(() => scale.setVisibleRange({ min: 5, max: 5 })).toThrow('min < max');
});

test('a widened extent outlives the same offer, and a new one replaces it', () => {
  const scale = linear(noPadding);
  scale.setAutoscaleRange({ min: 1, max: 9 });
  scale.alignAutoscaleExtent({ min: 0, max: 10 });
  scale.setAutoscaleRange({ min: 1, max: 9 });
  expect([scale.visibleRange, scale.autoScale]).toEqual([{ min: 0, max: 10 }, true]);
  scale.setAutoscaleRange({ min: 1, max: 8 });
  expect(scale.visibleRange).toEqual({ min: 1, max: 8 });
});

test('a scale that is always automatic ignores whoever moves it', () => {
  const scale = linear({ ...noPadding, interaction: 'auto-only' });
  scale.setAutoscaleRange({ min: 0, max: 10 });
  scale.setVisibleRange({ min: 9, max: 1 });
  scale.zoomAtCoordinate(5, 2);
  scale.panByPixels(10);
  scale.setAutoScale(false);
  expect(scale).toMatchObject({ autoScale: true, allowsAxisDrag: false, allowsVerticalPan: false });
  expect(scale.visibleRange).toEqual({ min: 0, max: 10 });
});

test('modes show prices as logarithms, in per cent and as an index', () => {
  const logarithmic = linear({ ...noPadding, mode: 'logarithmic' });
  logarithmic.setAutoscaleRange({ min: 1, max: 100 });
  expect(logarithmic.priceToCoordinate(10)).toBe(50);
  // No such scale knows zero; the offer of a study must not end the frame.
  logarithmic.setAutoscaleRange({ min: 0, max: 100 });
  expect(logarithmic.visibleRange).toEqual({ min: 1, max: 100 });
  expect(() => logarithmic.priceToCoordinate(0)).toThrow('only accepts positive prices');

  const percentage = linear({ mode: 'percentage', baseValue: 50 });
  expect([percentage.priceToDisplayValue(75), percentage.displayValueToPrice(-50)]).toEqual([50, 25]);
  expect(linear({ mode: 'indexed-to-100', baseValue: 50 }).priceToDisplayValue(75)).toBe(150);
  expect(() => linear({ mode: 'percentage' }).priceToDisplayValue(1)).toThrow('has no baseValue');
  expect(() => linear().setBaseValue(3)).toThrow('not used by linear');
});
