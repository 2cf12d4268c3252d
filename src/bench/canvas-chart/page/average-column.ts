/** NaN where the first values don't yet make up a period. */
export function averageColumn(values: readonly number[], period: number): number[] {
  let sum = 0;
  return values.map((value, at) => {
    sum += value - (values[at - period] ?? 0);
    return at < period - 1 ? Number.NaN : sum / period;
  });
}
