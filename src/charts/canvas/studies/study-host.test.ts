import { describe, expect, test, vi } from 'vitest';
import type { StudyDefinition } from '../contract';
import type { Mark } from '../marks/mark';
import { ChartModel } from '../model/chart-model';
import { CandlestickStore } from '../store/candlestick-store';
import type { StudyOptions, StudyState } from './studies-api';
import { CanvasStudyHost, type StudyWorker } from './study-host';

const START = Date.UTC(2026, 7, 3, 1);
const bar = (at: number, close: number) => ({
  time: START + at * 60_000,
  open: close,
  high: close,
  low: close,
  close,
});

function chart(closes: number[], worker?: StudyWorker) {
  const store = new CandlestickStore();
  store.setData(closes.map((close, at) => bar(at, close)));
  const model = new ChartModel();
  const mainPane = model.addPane({ id: 'main' });
  model.addPriceScale('main', { id: 'main-right', position: 'right' });
  const marks = new Map<string, readonly Mark[]>();
  const state = { isDestroyed: false };
  const scales = new Set<string>();
  const host = new CanvasStudyHost({
    ...(worker && { worker }),
    store,
    model,
    mainPane,
    registerPaneScale: ({ id }) => scales.add(id),
    unregisterPaneScale: (id) => scales.delete(id),
    dataVersion: () => 1,
    isDestroyed: () => state.isDestroyed,
    colors: () => ({
      palette: ['first', 'second'],
      trend: { up: 'up', down: 'down', oscillator: 'oscillator', signal: 'signal' },
    }),
    marksHost: {
      setSourceMarks: (id, list) => marks.set(id, list),
      clearSource: (id) => marks.delete(id),
    },
    onResourcesChanged: () => {},
    invalidate: () => {},
  });
  const seen: string[] = [];
  const watch = () =>
    host.api.subscribe(({ id, status, error }: StudyState) => {
      seen.push([id, status, error?.message].filter(Boolean).join(' '));
    });
  const timeScale = {
    logicalToTime: (logical: number) => START + logical * 60_000,
  } as never;
  /** Lowest and highest value that a series shows. */
  const shown = (seriesId: string) => {
    const range = model.series(seriesId).implementation.priceRange({ from: 0, to: 99 }, timeScale);
    return range && [range.min, range.max];
  };
  return { host, store, model, marks, state, scales, seen, watch, shown };
}

/** Lets every calculation end. */
const settled = () => new Promise((resolve) => setImmediate(resolve));

describe('a study on a chart', () => {
  test('over the candles it shares their scale, and a tick costs one value', async () => {
    const { host, store, model, seen, watch, shown } = chart([1, 2, 3]);
    watch();
    expect(host.api.add({ definitionId: 'sma', parameters: { period: 2 } })).toBe('study-1');
    await settled();
    expect(seen).toEqual(['study-1 calculating', 'study-1 calculating', 'study-1 ready']);
    expect(model.series('study-1-1')).toMatchObject({ paneId: 'main', priceScaleId: 'main-right' });
    expect(shown('study-1-1')).toEqual([1.5, 2.5]);

    seen.length = 0;
    store.updateData(bar(2, 8));
    host.dataChanged('replace-last');
    await settled();
    expect(shown('study-1-1')).toEqual([1.5, 5]);
    expect(seen).toEqual(['study-1 ready']);
  });

  test('it ends with the last bar that has a price', async () => {
    const { host, store, seen, watch, shown } = chart([1, 2, 3]);
    store.appendData([{ time: bar(3, 0).time }, { time: bar(4, 0).time }]);
    host.api.add({ definitionId: 'sma', parameters: { period: 2 } });
    watch();
    await settled();
    expect([seen.at(-1), shown('study-1-1')]).toEqual(['study-1 ready', [1.5, 2.5]]);
  });

  test('in a pane of its own it brings pane, scale and series, and takes them away', async () => {
    const { host, model, scales, shown } = chart([5, 5, 5]);
    host.api.add({ id: 'm', definitionId: 'macd' });
    await settled();
    expect(model.panes.map(({ id, series }) => [id, series.map((one) => one.id)])).toEqual([
      ['main', []],
      ['study-1', ['study-1-1', 'study-1-2', 'study-1-3']],
    ]);
    expect(shown('study-1-3')).toEqual([0, 0]);
    expect(host.exportOptions()[0]!.plotStyles).toEqual({
      dif: { lineWidth: 1, visible: true, color: 'oscillator' },
      dea: { lineWidth: 1, visible: true, color: 'signal' },
      macd: { lineWidth: 1.5, visible: true, upColor: 'up', downColor: 'down' },
    });
    expect([...scales]).toEqual(['study-1-right']);
    host.api.remove('m');
    expect([model.panes.length, scales.size, host.ids().length]).toEqual([1, 0, 0]);
  });

  test('bad parameters show as an error, and good ones bring it back', async () => {
    const { host, seen, watch, shown } = chart([1, 2, 3]);
    host.api.add({ definitionId: 'macd' });
    await settled();
    watch();
    host.api.update('study-1', { parameters: { fast: 30, slow: 10 } });
    await settled();
    expect(shown('study-1-1')).toBeUndefined();
    host.api.update('study-1', {});
    await settled();
    expect(seen).toEqual([
      'study-1 ready',
      'study-1 calculating',
      'study-1 error MACD fast period must be less than slow period',
      'study-1 calculating',
      'study-1 ready',
    ]);
  });

  test('many changes of one tick are calculated once; the answer to older data counts for nothing', async () => {
    const answers: ((value: number) => void)[] = [];
    const calculate = vi.fn<StudyWorker['calculate']>(
      ({ input }) =>
        new Promise((resolve) => {
          answers.push((value) => resolve({ output: { value: input.close!.map(() => value) } }));
        }),
    );
    const { host, store, shown } = chart([1, 2, 3], { calculate });
    host.api.add({ definitionId: 'sma' });
    store.updateData(bar(3, 4));
    host.dataChanged('full');
    host.dataChanged('replace-last');
    host.dataChanged('full');
    await settled();
    expect(calculate).toHaveBeenCalledTimes(2);
    answers[1]!(2);
    await settled();
    answers[0]!(1);
    await settled();
    expect(shown('study-1-1')).toEqual([2, 2]);
  });

  test('shapes become marks, bands a series', async () => {
    const { host, marks, shown } = chart([1, -1, 0, 4]);
    const definition: StudyDefinition = {
      id: 'signals',
      version: 1,
      inputs: ['close'],
      plots: [
        { id: 'band', kind: 'fill', columns: ['high', 'low'] },
        { id: 'dots', kind: 'shape', columns: ['dots'], style: { shape: 'flag', color: 'red' } },
      ],
      create: () => ({
        calculate: async ({ close }) => ({
          dots: close!,
          high: close!.map((value) => value + 1),
          low: close!.map((value) => value - 1),
        }),
      }),
    };
    host.api.register(definition);
    host.api.add({ definitionId: 'signals' });
    await settled();
    expect(marks.get('study-1')!.map(({ id, price, icon }) => [id, price, icon])).toEqual(
      [0, 1, 3].map((at) => [`study-1:dots:${at}`, [1, -1, 0, 4][at], { type: 'builtin', name: 'flag' }]),
    );
    expect(shown('study-1-1')).toEqual([-2, 5]);
    host.destroy();
    expect(marks.size).toBe(0);
  });

  test.each<[Partial<StudyOptions>, string]>([
    [{ definitionId: 'odd' }, 'Canvas study input is not a market data column: skew'],
    [{ plotStyles: { other: {} } }, 'Unknown Canvas study plot: other'],
    [{ plotStyles: { value: { visible: false } } }, 'Canvas study must have at least one visible plot'],
    [{ plotStyles: { value: { lineWidth: 0 } } }, 'study plot value lineWidth'],
    [{ definitionVersion: 9 }, 'Unknown study definition: sma@9'],
    [{ id: 'taken' }, 'Canvas study id already exists: taken'],
  ])('%o is refused and changes nothing', (options, message) => {
    const { host, model, state } = chart([1]);
    host.api.register({
      id: 'odd',
      version: 1,
      inputs: ['skew'],
      plots: [{ id: 'value', kind: 'line', columns: ['value'] }],
      create: () => ({ calculate: async (input) => input }),
    });
    host.api.add({ id: 'taken', definitionId: 'sma' });
    expect(() => host.api.add({ definitionId: 'sma', ...options })).toThrow(message);
    expect([host.ids(), model.panes.length]).toEqual([['taken'], 1]);
    state.isDestroyed = true;
    expect(() => host.api.add({ definitionId: 'sma' })).toThrow('Canvas chart is destroyed');
  });
});
