import { describe, expect, test } from 'vitest';
import type { StudyDefinition } from '../contract';
import { createBuiltInStudyRegistry } from './built-in-studies';
import { SimpleMovingAverage } from './simple-moving-average';
import { StudyCalculationCancelledError } from './study-definition';
import { StudyRegistry } from './study-registry';

const { NaN: none } = Number;

function calculation(
  id: string,
  closes: ArrayLike<number>,
  parameters = {},
  signal = new AbortController().signal,
) {
  const input = { close: Float64Array.from(closes) };
  const context = { signal, yieldControl: async () => {} };
  return createBuiltInStudyRegistry().calculate({ id, parameters, input }, context);
}

describe('built-in studies', () => {
  test.each([
    ['sma', { period: 3 }, [1, 2, 3, 4], { value: [none, none, 2, 3] }],
    ['macd', {}, [5, 5, 5], { dif: [0, 0, 0], dea: [0, 0, 0], macd: [0, 0, 0] }],
    ['macd', { fast: 2, slow: 3, signal: 2 }, [0, 6], { dif: [0, 1], dea: [0, 2 / 3], macd: [0, 2 / 3] }],
    ['rsi', { period: 2 }, [1, 2], { value: [none, none] }],
    ['rsi', { period: 2 }, [5, 5, 5, 5], { value: [none, none, 100, 100] }],
    ['rsi', { period: 2 }, [1, 2, 1, none, 3], { value: [none, none, 50, none, none] }],
  ])('%s with %o over %o', async (id, parameters, closes, expected) => {
    const output = await calculation(id, closes, parameters);
    expect(Object.keys(output)).toEqual(Object.keys(expected));
    for (const [name, values] of Object.entries(expected)) {
      expect([...output[name]!]).toEqual(values.map((value) => (value ? expect.closeTo(value, 9) : value)));
    }
  });

  test.each([
    ['sma', { period: 3 }, [1, none], 'SMA close must be finite at index 1'],
    ['sma', { period: 0 }, [], 'Study parameter period is below minimum'],
    ['sma', { period: 2.5 }, [], 'Study parameter period must be a safe integer'],
    ['sma', { period: undefined }, [], 'Missing study parameter: period'],
    ['sma', { length: 3 }, [], 'Unknown study parameter: length'],
    ['macd', { fast: 26, slow: 12 }, [], 'MACD fast period must be less than slow period'],
    ['ema', {}, [], 'Unknown study id: ema'],
  ])('%s with %o fails', async (id, parameters, closes, message) => {
    await expect(calculation(id, closes, parameters)).rejects.toThrow(message);
  });

  test('slices make no difference to the result', async () => {
    const closes = Array.from({ length: 9000 }, (_, i) => 3000 + Math.sin(i / 50) * 100);
    const { value } = await calculation('sma', closes, { period: 20 });
    for (const end of [4095, 4096, 4100, 8999]) {
      const window = closes.slice(end - 19, end + 1);
      expect(value![end]).toBeCloseTo(window.reduce((sum, close) => sum + close) / 20, 8);
    }
  });

  test('a cancelled calculation ends at the next slice', async () => {
    const abort = new AbortController();
    const pending = calculation('sma', new Float64Array(5000), {}, abort.signal);
    abort.abort();
    await expect(pending).rejects.toThrow(StudyCalculationCancelledError);
    await expect(calculation('sma', [1], {}, abort.signal)).rejects.toThrow(StudyCalculationCancelledError);
  });

  test('a changed last close costs one value', () => {
    const calculator = createBuiltInStudyRegistry().resolve('sma').create({ period: 2 });
    const previous = { value: Float64Array.of(none, 7) };
    const context = { signal: new AbortController().signal, yieldControl: async () => {} };
    const output = calculator.updateLast!({ close: Float64Array.of(1, 5) }, previous, context);
    expect(output).toEqual({ value: Float64Array.of(none, 3) });
  });
});

describe('StudyRegistry', () => {
  const study = (changes: Partial<StudyDefinition>): StudyDefinition => ({
    id: 'band',
    version: 1,
    inputs: ['high', 'low'],
    plots: [{ id: 'band', kind: 'fill', columns: ['high', 'low'] }],
    create: () => ({ calculate: async (input) => input }),
    ...changes,
  });

  test('takes the newest version, and none twice', () => {
    const registry = createBuiltInStudyRegistry();
    registry.register(study({ version: 3 }));
    registry.register(study({ version: 2 }));
    expect(registry.resolve('band').version).toBe(3);
    expect(registry.list().map(({ id, version }) => `${id}${version}`)).toEqual([
      'band2',
      'band3',
      'macd2',
      'rsi1',
      'sma1',
    ]);
    expect(() => registry.register(study({ version: 2 }))).toThrow('Duplicate study definition: band@2');
    expect(() => registry.resolve('band', 1)).toThrow('Unknown study definition: band@1');
  });

  test.each([
    [{ id: ' ' }, 'Study id must not be empty'],
    [{ version: 0 }, 'Study definition version must be a positive safe integer'],
    [{ inputs: ['close', 'close'] }, 'Study input names must be unique'],
    [{ plots: [] }, 'Study plots must not be empty'],
    [
      { plots: [{ id: 'a', kind: 'fill', columns: ['x'] }] },
      'Study fill plot a requires exactly two columns',
    ],
    [{ plots: [{ id: 'a', kind: 'dots', columns: ['x'] }] }, 'Unsupported study plot kind: dots'],
    [{ parameters: { n: { kind: 'number', default: 0, minimum: 1 } } }, 'Study parameter n is below minimum'],
    [{ parameters: { n: { kind: 'string', values: [] } } }, 'Study parameter n values must be non-empty'],
  ])('refuses a definition with %o', (changes, message) => {
    expect(() => new StudyRegistry().register(study(changes as Partial<StudyDefinition>))).toThrow(message);
  });

  test.each([
    [{ high: new Float64Array(2) }, 'Study input low must be Float64Array'],
    [{ high: new Float64Array(2), low: new Float64Array(1) }, 'Study input lengths must match'],
    [{ volume: new Float64Array(2) }, 'Unknown band input: volume'],
  ])('refuses the columns %o', async (input, message) => {
    const registry = new StudyRegistry();
    registry.register(study({}));
    const context = { signal: new AbortController().signal, yieldControl: async () => {} };
    await expect(registry.calculate({ id: 'band', input: input as never }, context)).rejects.toThrow(message);
  });
});

describe('SimpleMovingAverage', () => {
  test('after any changes it equals one made afresh', () => {
    const average = new SimpleMovingAverage(3);
    const closes: number[] = [];
    const change = (at: number, removed: number, values: number[]) => {
      closes.splice(at, removed, ...values);
      average.replaceRange(at, removed, values);
      const fresh = new SimpleMovingAverage(3);
      fresh.setData(closes);
      expect(average.toArray()).toEqual(fresh.toArray());
    };
    change(0, 0, [1, 2, 3, 4]);
    change(0, 0, [9, 8]);
    change(2, 1, [5]);
    expect([average.lastRecalculationFrom, average.lastRecalculationTo]).toEqual([2, 4]);
    change(1, 3, []);
    change(
      3,
      0,
      Array.from({ length: 200 }, (_, i) => i),
    );
    average.appendData([7]);
    average.replaceLatest(8);
    closes.push(8);
    expect(average.valueAt(closes.length - 1)).toBe((closes.at(-3)! + closes.at(-2)! + 8) / 3);
  });

  test('counts and measures what is defined, and refuses what it cannot do', () => {
    const average = new SimpleMovingAverage(3);
    expect(() => average.replaceLatest(1)).toThrow('cannot replace a value before data is set');
    average.setData([1, 2, 3, 4]);
    expect(average.priceRange()).toEqual({ min: 2, max: 3 });
    expect(average.definedCount()).toBe(2);
    expect(average.definedCount(0, 1)).toBe(0);
    expect(() => average.replaceRange(5, 0, [])).toThrow('fromIndex is out of bounds');
    expect(() => average.appendData([none])).toThrow('value must be finite: NaN');
    expect(() => average.valueAt(4)).toThrow('index out of bounds: 4');
  });
});
