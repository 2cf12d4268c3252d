/**
 * The averages that every chart draws, from one column of numbers to columns of the same length. NaN marks the
 * places without a value. Handed the columns of the last calculation and the first place that has changed since,
 * they go on from there: a tick changes one place of thousands.
 */
export type Column = Float64Array;

const emptyColumn = (length: number) => new Float64Array(length).fill(Number.NaN);

/** The mean of the last `period` values; a gap starts the window anew. */
export function simpleAverage(
  values: ArrayLike<number>,
  period: number,
  averages: Column = emptyColumn(values.length),
  from = 0,
): Column {
  let sum = 0;
  let count = 0;
  for (let i = Math.max(0, from - period); i < values.length; i++) {
    const value = values[i] as number;
    if (Number.isFinite(value)) {
      if (count === period) sum -= values[i - period] as number;
      else count++;
      sum += value;
    } else {
      sum = 0;
      count = 0;
    }
    if (i >= from) averages[i] = count === period ? sum / period : Number.NaN;
  }
  return averages;
}

/** The first value, and the first after a gap, seeds the average with itself: there is no warm-up. */
export function exponentialAverage(
  values: ArrayLike<number>,
  period: number,
  averages?: Column,
  from?: number,
): Column {
  return weightedAverage(values, 2 / (period + 1), Number.NaN, averages, from);
}

/** Each value moves the average by its share, from the seed or else from the first value. */
export function weightedAverage(
  values: ArrayLike<number>,
  share: number,
  seed: number = Number.NaN,
  averages: Column = emptyColumn(values.length),
  from = 0,
): Column {
  let last = averages[from - 1] ?? Number.NaN;
  for (let i = from; i < values.length; i++) {
    const value = values[i] as number;
    const start = Number.isFinite(last) ? last : Number.isFinite(seed) ? seed : value;
    last = (value - start) * share + start;
    averages[i] = last;
  }
  return averages;
}

export interface MacdColumns {
  fast: Column;
  slow: Column;
  dif: Column;
  dea: Column;
  /** Twice the distance of the two lines. */
  macd: Column;
}

export function macdColumns(
  close: ArrayLike<number>,
  fast: number,
  slow: number,
  signal: number,
  last?: MacdColumns,
  from = 0,
): MacdColumns {
  const column = () => emptyColumn(close.length);
  const columns = last ?? { fast: column(), slow: column(), dif: column(), dea: column(), macd: column() };
  exponentialAverage(close, fast, columns.fast, from);
  exponentialAverage(close, slow, columns.slow, from);
  const { dif, dea, macd } = columns;
  for (let i = from; i < close.length; i++) {
    dif[i] = (columns.fast[i] as number) - (columns.slow[i] as number);
  }
  exponentialAverage(dif, signal, dea, from);
  for (let i = from; i < close.length; i++) macd[i] = 2 * ((dif[i] as number) - (dea[i] as number));
  return columns;
}

export interface StrengthColumns {
  /** Average rise and fall. */
  gain: Column;
  loss: Column;
  strength: Column;
}

/** 100 while nothing was lost. Ends at the first gap. */
export function relativeStrength(
  close: ArrayLike<number>,
  period: number,
  last?: StrengthColumns,
  from = 0,
): StrengthColumns {
  const column = () => emptyColumn(close.length);
  const columns = last ?? { gain: column(), loss: column(), strength: column() };
  const { gain, loss, strength } = columns;
  for (let i = from; i < close.length; i++) {
    const change = i === 0 ? 0 : (close[i] as number) - (close[i - 1] as number);
    // The first average is a plain mean, built up part by part.
    const kept = i <= period ? 1 : (period - 1) / period;
    const up = (gain[i - 1] ?? 0) * kept + Math.max(change, 0) / period;
    const down = (loss[i - 1] ?? 0) * kept + Math.max(-change, 0) / period;
    gain[i] = up;
    loss[i] = down;
    strength[i] = i < period ? Number.NaN : down === 0 ? 100 : 100 - 100 / (1 + up / down);
  }
  return columns;
}
