import { beforeEach, expect, test, vi } from 'vitest';
import type { Bar } from '../contract';
import { InvalidationMask } from '../invalidation-mask';
import { LogicalTimeScaleStrategy } from '../time/strategies';
import { TimeScale } from '../time/time-scale';
import { CandlestickStore } from './candlestick-store';
import { CanvasDataController, type DataControllerOptions } from './data-controller';

const START = Date.UTC(2026, 2, 2);
const bar = (at: number): Bar => ({ time: START + at, open: 10, high: 20, low: 1, close: 10 });
const bars = (from: number, to: number) => Array.from({ length: to - from }, (_, at) => bar(from + at));

let news: [name: string, value: unknown][];
let controller: CanvasDataController;
let timeScale: TimeScale;

function create(options: Partial<DataControllerOptions> = {}) {
  news = [];
  const note = (name: string) => (value: unknown) => news.push([name, value]);
  controller = new CanvasDataController({
    marketCalendar: undefined,
    priceScaleMode: 'linear',
    automaticBaseValue: false,
    shiftVisibleRangeOnNewBar: true,
    shiftVisibleRangeOnWhitespaceChange: false,
    isDestroyed: () => false,
    updateBaseValue: vi.fn(),
    studiesChanged: note('studies'),
    updateTotalBars: vi.fn(),
    invalidate: vi.fn(),
    shouldInvalidateInteraction: () => false,
    liveReplaceNeedsAutoscale: () => false,
    emitVisibleRangeChange: note('view'),
    emitCrosshairDataChange: vi.fn(),
    ...options,
  });
  const source = controller.timeDomain;
  timeScale = new TimeScale({ width: 108, source, strategy: LogicalTimeScaleStrategy, barSpacing: 10 });
  controller.attachTimeScale(timeScale);
}
beforeEach(() => create());

test('a live price moves neither axis nor view, and studies calculate one step', () => {
  const invalidate = vi.fn();
  create({ invalidate });
  controller.setData(bars(0, 50));
  const { revision } = controller.timeDomain;
  news = [];
  controller.updateData(bar(49));
  expect(news).toEqual([['studies', 'replace-last']]);
  expect(controller.timeDomain.revision).toBe(revision);
  expect(invalidate).toHaveBeenLastCalledWith(InvalidationMask.Series | InvalidationMask.SkipAutoScale);
});

test('the view follows new bars at the edge, and else stands on the same ones', () => {
  controller.setData(bars(100, 200));
  controller.appendData(bars(200, 203));
  expect(timeScale.isAtRightEdge()).toBe(true);
  timeScale.panByPixels(300);
  const time = START + 165;
  const place = timeScale.timeToCoordinate(time)!;
  controller.prependData(bars(0, 100));
  controller.appendData(bars(203, 210));
  controller.removeRange(START, START + 50);
  expect(timeScale.timeToCoordinate(time)).toBeCloseTo(place);
  expect(timeScale.isAtRightEdge()).toBe(false);
});

test('what changes nothing tells nobody', () => {
  controller.setData(bars(0, 5));
  news = [];
  controller.appendData([]);
  controller.prependData([]);
  controller.replaceRange(START + 90, START + 95, []);
  controller.removeRange(START + 90, START + 95);
  expect([news, controller.dataVersion]).toEqual([[], 1]);
});

test('a transaction is one change of all series, or none', () => {
  const volumes = new CandlestickStore();
  controller.registerStore('volume', volumes);
  controller.setData(bars(0, 5));
  news = [];
  controller.transaction((change) => {
    change.appendData([bar(5)]);
    change.updateData(bar(5));
    change.series('volume').setData(bars(0, 6));
    change.line('volume').updateData({ time: START + 5, value: 3 });
  });
  expect(news).toEqual([
    ['studies', 'full'],
    ['view', 'transaction'],
  ]);
  expect([controller.store.length, volumes.length, volumes.closeAt(5), controller.dataVersion]).toEqual([
    6, 6, 3, 2,
  ]);

  for (const spoil of [bar(0), { ...bar(6), close: Number.NaN } as Bar]) {
    expect(() =>
      controller.transaction((change) => {
        change.updateData(bar(6));
        change.series('volume').updateData(spoil);
      }),
    ).toThrow();
  }
  expect([controller.store.length, volumes.length, controller.dataVersion]).toEqual([6, 6, 2]);
});

test('live prices of other series are none of the studies business', () => {
  controller.registerStore('iv', new CandlestickStore());
  controller.setData(bars(0, 5));
  news = [];
  controller.transaction((change) => change.line('iv').updateData({ time: START, value: 1 }));
  controller.transaction((change) => {
    change.updateData(bar(4));
    change.line('iv').updateData({ time: START, value: 2 });
  });
  expect(news.filter(([name]) => name === 'studies')).toEqual([['studies', 'replace-last']]);
});

test.each<[string, Partial<DataControllerOptions>, Bar]>([
  ['trading session', { marketCalendar: { isTradingTime: () => false } }, bar(1)],
  ['positive OHLC', { priceScaleMode: 'logarithmic' }, { ...bar(1), low: 0 } as Bar],
  [
    'non-zero first close',
    { priceScaleMode: 'percentage', automaticBaseValue: true },
    { ...bar(1), low: 0, close: 0 } as Bar,
  ],
])('refuses bars that its axes cannot show: %s', (message, options, wrong) => {
  create(options);
  expect(() => controller.setData([wrong])).toThrow(message);
  expect(controller.dataVersion).toBe(0);
});
