/*
 * Defines the simple moving average, MACD and RSI over the close column and puts them into a new
 * registry. `calculate` fills fresh columns slice by slice, giving way between slices and stopping
 * when its signal is aborted. `updateLast` then redoes only the final index, writing into the
 * columns of the earlier result. MACD and RSI need more columns than they show, so `workings`
 * keeps these under the result object; the moving average needs just the closes and its earlier
 * output. When the number of bars changes, `updateLast` throws and the study has to be calculated
 * again.
 */
import {
  type MacdColumns,
  macdColumns,
  relativeStrength,
  type StrengthColumns,
  simpleAverage,
} from '@/shared-core/series/averages';
import type { Column, Columns, StudyContext, StudyDefinition, StudyParameterSchema } from '../contract';
import { StudyCalculationCancelledError } from './study-definition';
import type { StudyParameters } from './study-parameters';
import { StudyRegistry } from './study-registry';

/** After so many bars a calculation lets others go first, and ends when nobody wants it any more. */
const BARS_PER_SLICE = 4096;

/** Walks a column in slices; `work` gets the column up to the slice's end, and where the slice begins. */
async function inSlices(
  column: Column,
  { signal, yieldControl }: StudyContext,
  work: (column: Column, from: number) => void,
): Promise<void> {
  for (let from = 0; from < column.length; from += BARS_PER_SLICE) {
    // The first slice starts without waiting, so a column of up to 4096 bars never yields here.
    // The signal is looked at after each pause, before more work is done.
    if (from > 0) {
      await yieldControl();
      if (signal.aborted) throw new StudyCalculationCancelledError();
    }
    // The slice begins at index 0 so that `work` can look back past `from`. For 10000 bars `from`
    // is 0, 4096 and 8192, and the ends are 4096, 8192 and 10000, because `subarray` stops at the
    // column's end.
    work(column.subarray(0, from + BARS_PER_SLICE), from);
  }
}

const integer = (value: number, minimum: number): StudyParameterSchema => ({
  kind: 'number',
  default: value,
  minimum,
  integer: true,
});

/** Whoever calls a calculator without the registry may have left something out. */
function numbersOf(study: string, parameters: StudyParameters, names: readonly string[]): number[] {
  // Values come back in the order of `names`, which the callers rely on when they take them apart
  // by position.
  return names.map((name) => {
    const value = parameters[name];
    if (typeof value !== 'number') throw new Error(`Built-in ${study} invariant failed`);
    return value;
  });
}

function closesOf(study: string, { close }: Columns): Column {
  if (!close) throw new Error(`Built-in ${study} invariant failed`);
  return close;
}

function requireFiniteCloses(closes: Column, from: number): void {
  // Starts at `from` because earlier slices have been checked already. The reported index still
  // counts from the start of the whole column.
  for (let i = from; i < closes.length; i++) {
    if (!Number.isFinite(closes[i])) throw new TypeError(`SMA close must be finite at index ${i}`);
  }
}

/**
 * What a result was calculated through. With it a new live price costs one step, not a walk over all bars; without it
 * the study is calculated anew.
 */
const workings = new WeakMap<Columns, MacdColumns | StrengthColumns>();

function workingsOf<Kept extends MacdColumns | StrengthColumns>(result: Columns, { length }: Column): Kept {
  // Found by the identity of the result object, so a copy of a result with the same columns is not
  // recognised.
  const kept = workings.get(result);
  // A result without workings falls back to a column of length 0, which cannot match any bars.
  // Empty input would match it, hence the separate test for 0. One column stands for the rest, as
  // they are all created with the same length.
  if (length === 0 || Object.values(kept ?? { missing: [] })[0]!.length !== length) {
    throw new RangeError('Built-in study updateLast requires its previous output');
  }
  return kept as Kept;
}

/**
 * NaN marks a place without a value, and it stays wherever a calculation writes nothing.
 */
const emptyColumn = ({ length }: Column): Column => new Float64Array(length).fill(Number.NaN);

const sma: StudyDefinition = {
  id: 'sma',
  version: 1,
  inputs: ['close'],
  plots: [{ id: 'value', kind: 'line', columns: ['value'] }],
  pane: 'overlay',
  parameters: { period: integer(20, 1) },
  create(parameters) {
    const [period] = numbersOf('SMA', parameters, ['period']) as [number];
    return {
      async calculate(input, context) {
        const closes = closesOf('SMA', input);
        const value = emptyColumn(closes);
        await inSlices(closes, context, (known, from) => {
          requireFiniteCloses(known, from);
          simpleAverage(known, period, value, from);
        });
        return { value };
      },
      updateLast(input, { value }) {
        const closes = closesOf('SMA', input);
        // A new bar makes the lengths differ: 100 earlier values against 101 closes throw, so only
        // a new price for the last bar passes.
        if (!(value instanceof Float64Array) || value.length !== closes.length || value.length === 0) {
          throw new RangeError('SMA updateLast requires previous output of matching length');
        }
        requireFiniteCloses(closes, closes.length - 1);
        return { value: simpleAverage(closes, period, value, closes.length - 1) };
      },
    };
  },
};

const macd: StudyDefinition = {
  id: 'macd',
  version: 2,
  inputs: ['close'],
  plots: [
    { id: 'dif', kind: 'line', columns: ['dif'], style: { lineWidth: 1 } },
    { id: 'dea', kind: 'line', columns: ['dea'], style: { lineWidth: 1 } },
    { id: 'macd', kind: 'histogram', columns: ['macd'] },
  ],
  pane: 'separate',
  parameters: { fast: integer(12, 2), slow: integer(26, 2), signal: integer(9, 2) },
  create(parameters) {
    const periods = numbersOf('MACD', parameters, ['fast', 'slow', 'signal']);
    const [fast, slow, signal] = periods as [number, number, number];
    return {
      async calculate(input, context) {
        const closes = closesOf('MACD', input);
        // A schema covers one parameter at a time, so the order of the two periods can only be
        // checked here. Equal periods are refused too.
        if (fast >= slow) throw new RangeError('MACD fast period must be less than slow period');
        const column = () => emptyColumn(closes);
        const columns: MacdColumns = {
          fast: column(),
          slow: column(),
          dif: column(),
          dea: column(),
          macd: column(),
        };
        await inSlices(closes, context, (known, from) => {
          macdColumns(known, fast, slow, signal, columns, from);
        });
        // The result shares its arrays with the workings, while `fast` and `slow` stay in the
        // workings alone.
        const result = { dif: columns.dif, dea: columns.dea, macd: columns.macd } as Columns;
        workings.set(result, columns);
        return result;
      },
      updateLast(input, previous) {
        const closes = closesOf('MACD', input);
        const columns = workingsOf<MacdColumns>(previous, closes);
        macdColumns(closes, fast, slow, signal, columns, closes.length - 1);
        // The same object is returned with its last values overwritten. This keeps its entry in
        // `workings` valid for the next live price, but whoever holds the earlier result sees it
        // change.
        return previous;
      },
    };
  },
};

const rsi: StudyDefinition = {
  id: 'rsi',
  version: 1,
  inputs: ['close'],
  plots: [{ id: 'value', kind: 'line', columns: ['value'] }],
  pane: 'separate',
  parameters: { period: integer(14, 2) },
  create(parameters) {
    const [period] = numbersOf('RSI', parameters, ['period']) as [number];
    return {
      async calculate(input, context) {
        const closes = closesOf('RSI', input);
        const column = () => emptyColumn(closes);
        const columns: StrengthColumns = { gain: column(), loss: column(), strength: column() };
        await inSlices(closes, context, (known, from) => {
          relativeStrength(known, period, columns, from);
        });
        // `gain` and `loss` are kept out of the result but needed by `updateLast` to go on from
        // the bar before.
        const result = { value: columns.strength } as Columns;
        workings.set(result, columns);
        return result;
      },
      updateLast(input, previous) {
        const closes = closesOf('RSI', input);
        const columns = workingsOf<StrengthColumns>(previous, closes);
        relativeStrength(closes, period, columns, closes.length - 1);
        return previous;
      },
    };
  },
};

function registerBuiltInStudies(registry: StudyRegistry): void {
  for (const study of [sma, macd, rsi]) registry.register(study);
}

export function createBuiltInStudyRegistry(): StudyRegistry {
  const registry = new StudyRegistry();
  registerBuiltInStudies(registry);
  return registry;
}
