export interface SparklinePoint {
  /** A date-time as text, or its instant. */
  readonly time: string | number;
  /** Null where the series has no value; the point keeps its place. */
  readonly value: number | null;
}

interface SparklinePaths {
  readonly line: string;
  readonly area: string;
}

/** The largest value touches the top of the box, the smallest its bottom. */
export function buildSparklinePaths(
  series: readonly SparklinePoint[] | undefined,
  width: number,
  height: number,
): SparklinePaths | null {
  if (!series || series.length < 2) return null;
  let low = Number.POSITIVE_INFINITY;
  let high = Number.NEGATIVE_INFINITY;
  for (const { value } of series) {
    if (value === null) continue;
    low = Math.min(low, value);
    high = Math.max(high, value);
  }
  if (low > high) return null;
  const range = high - low || 1;
  const step = width / (series.length - 1);
  const at = (value: number) => height - ((value - low) / range) * height;
  // A pixel has room for one point; only the extremes are never left out.
  let drawnTo = Number.NEGATIVE_INFINITY;
  const points = series.flatMap(({ value }, index) => {
    const x = index * step;
    const isExtreme = value === low || value === high || index === series.length - 1;
    if (value === null || (x - drawnTo < 1 && !isExtreme && series[index + 1]?.value !== null)) return [];
    drawnTo = x;
    return [[x, at(value)]];
  });
  const line = `M${points.map((point) => point.join()).join('L')}`;
  return { line, area: `M${points[0]?.[0]},${height}L${line.slice(1)}L${points.at(-1)?.[0]},${height}Z` };
}
