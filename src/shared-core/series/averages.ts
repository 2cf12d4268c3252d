/**
 * The averages that every chart draws, from one column of numbers to columns of the same length. NaN marks the
 * places without a value.
 */
export type Column = Float64Array;

const emptyColumn = (length: number) => new Float64Array(length).fill(Number.NaN);

/** The mean of the last `period` values; a gap starts the window anew. */
export function simpleAverage(values: ArrayLike<number>, period: number): Column {
  const averages = emptyColumn(values.length);
  let sum = 0;
  let count = 0;
  for (let i = 0; i < values.length; i++) {
    const value = values[i] as number;
    if (!Number.isFinite(value)) {
      sum = 0;
      count = 0;
      continue;
    }
    if (count === period) sum -= values[i - period] as number;
    else count++;
    sum += value;
    if (count === period) averages[i] = sum / period;
  }
  return averages;
}

/** The first value, and the first after a gap, seeds the average with itself: there is no warm-up. */
export function exponentialAverage(values: ArrayLike<number>, period: number): Column {
  return weightedAverage(values, 2 / (period + 1));
}

/** Each value moves the average by its share. */
export function weightedAverage(values: ArrayLike<number>, share: number, seed: number = Number.NaN): Column {
  const averages = emptyColumn(values.length);
  let last = seed;
  for (let i = 0; i < values.length; i++) {
    const value = values[i] as number;
    last = Number.isFinite(value) ? (Number.isFinite(last) ? (value - last) * share + last : value) : seed;
    if (Number.isFinite(value)) averages[i] = last;
  }
  return averages;
}

export interface MacdColumns {
  dif: Column;
  dea: Column;
  macd: Column;
}

/** The bars show twice the distance of the two lines. */
export function macdColumns(
  close: ArrayLike<number>,
  fast: number,
  slow: number,
  signal: number,
): MacdColumns {
  const slowAverage = exponentialAverage(close, slow);
  const dif = exponentialAverage(close, fast).map((value, i) => value - (slowAverage[i] as number));
  const dea = exponentialAverage(dif, signal);
  return { dif, dea, macd: dif.map((value, i) => 2 * (value - (dea[i] as number))) };
}

const strengthOf = (gain: number, loss: number) => (loss === 0 ? 100 : 100 - 100 / (1 + gain / loss));

/** 100 while nothing was lost. Ends at the first gap. */
export function relativeStrength(close: ArrayLike<number>, period: number): Column {
  const strengths = emptyColumn(close.length);
  let gain = 0;
  let loss = 0;
  for (let i = 1; i < close.length; i++) {
    const change = (close[i] as number) - (close[i - 1] as number);
    if (!Number.isFinite(change)) break;
    const [up, down] = [Math.max(change, 0), Math.max(-change, 0)];
    if (i <= period) {
      gain += up / period;
      loss += down / period;
    } else {
      gain = (gain * (period - 1) + up) / period;
      loss = (loss * (period - 1) + down) / period;
    }
    if (i >= period) strengths[i] = strengthOf(gain, loss);
  }
  return strengths;
}
