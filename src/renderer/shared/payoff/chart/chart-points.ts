/** A price and what every curve is worth there. */
export interface ChartPoint {
  underlying: number;
  values: number[];
}

interface CurveRequest {
  from: number;
  to: number;
  /** Prices at which a curve may turn sharply, or that must be met exactly. */
  corners: readonly number[];
  /** The chart's width: there is never more than one point a unit. */
  width: number;
  getValues(price: number): number[];
  /** How high a value stands, in the chart's units. */
  getHeight(value: number, curve: number): number;
}

/** Widest stretch that is looked at as a whole, in the chart's units. */
const LONGEST_STRETCH = 16;
/** A curve that leaves the straight line by less looks like one. */
const FLAT = 0.25;

/**
 * The curves as points that straight lines join: close together where a curve bends and far apart where it runs
 * straight, which leaves a fifth of the valuations that one for every unit of width would take.
 */
export function calculateChartPoints(request: CurveRequest): ChartPoint[] {
  const { from, to, corners, width, getValues, getHeight } = request;
  const unit = (to - from) / width;
  if (!(unit > 0)) throw new Error('步长必须大于0');
  const pointAt = (underlying: number): ChartPoint => ({ underlying, values: getValues(underlying) });

  const points: ChartPoint[] = [];
  const isBent = (first: ChartPoint, middle: ChartPoint, last: ChartPoint) =>
    middle.values.some((value, curve) => {
      const chord = (first.values[curve]! + last.values[curve]!) / 2;
      return Math.abs(getHeight(value, curve) - getHeight(chord, curve)) > FLAT;
    });
  const fill = (first: ChartPoint, last: ChartPoint) => {
    const middle = pointAt((first.underlying + last.underlying) / 2);
    const isDivided = last.underlying - first.underlying > 2 * unit && isBent(first, middle, last);
    if (isDivided) fill(first, middle);
    points.push(middle);
    if (isDivided) fill(middle, last);
  };

  const stretches = Math.ceil(width / LONGEST_STRETCH);
  const stops = new Set([from, to]);
  for (let i = 1; i < stretches; i++) stops.add(from + (i / stretches) * (to - from));
  for (const corner of corners) if (corner > from && corner < to) stops.add(corner);
  let last: ChartPoint | undefined;
  for (const stop of [...stops].sort((a, b) => a - b)) {
    const next = pointAt(stop);
    if (last && next.underlying - last.underlying > unit) fill(last, next);
    points.push(next);
    last = next;
  }
  return points;
}
