/** '-' where a general chart library shall draw nothing. */
export function averageColumn(values: readonly number[], period: number): (number | '-')[] {
  let sum = 0;
  return values.map((value, at) => {
    sum += value - (values[at - period] ?? 0);
    return at < period - 1 ? '-' : sum / period;
  });
}
