import { type Bar, barsInSight, type VisibleEntry, type VisibleRange } from '../bar';

type Mark = { x: number; price: number };

const noExtremes = (): [Mark, Mark] => [
  { x: 0, price: Number.MIN_SAFE_INTEGER },
  { x: 0, price: Number.MAX_SAFE_INTEGER },
];

/** The highest high and the lowest low; the first of equal ones. */
export function highLowOf(
  bars: readonly Bar[],
  range: VisibleRange,
  xOf: (index: number) => number,
): [Mark, Mark] {
  const { from, to } = barsInSight(range);
  // Of the first bar there may be no more than an edge.
  const first = xOf(from) < 0 ? from + 1 : from;
  const marks = noExtremes();
  const [highest, lowest] = marks;
  let highAt = -1;
  let lowAt = -1;
  for (let index = first; index < to; index++) {
    const { high, low } = bars[index]!;
    if (high > highest.price) {
      highest.price = high;
      highAt = index;
    }
    if (low < lowest.price) {
      lowest.price = low;
      lowAt = index;
    }
  }
  if (highAt >= 0) highest.x = xOf(highAt);
  if (lowAt >= 0) lowest.x = xOf(lowAt);
  return marks;
}

/** One entry a slot, also for those beyond the bars. */
export function visibleEntries(
  bars: readonly Bar[],
  { realFrom, realTo }: VisibleRange,
  xOf: (index: number) => number,
): VisibleEntry[] {
  return Array.from({ length: Math.max(0, realTo - realFrom) }, (_, at) => {
    const dataIndex = realFrom + at;
    const current = bars[dataIndex];
    return {
      dataIndex,
      x: xOf(dataIndex),
      data: { prev: bars[dataIndex - 1] ?? current, current, next: bars[dataIndex + 1] ?? current },
    };
  });
}
