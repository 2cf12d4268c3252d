import { niceStep, tickValues } from '@/charts/candlestick/axis/tick-step';

/** Maps one interval onto another, and beyond it. An interval without width lies in the middle. */
export interface LinearScale {
  (value: number): number;
  invert(place: number): number;
  /** About as many round values inside the interval, ascending. */
  ticks(count: number): number[];
}

export function linearScale(
  [start, end]: readonly [number, number],
  [from, to]: readonly [number, number],
): LinearScale {
  const [low, high] = start < end ? [start, end] : [end, start];
  const share = (value: number) => (start === end ? 0.5 : (value - start) / (end - start));
  return Object.assign((value: number) => from + share(value) * (to - from), {
    invert: (place: number) => (from === to ? start : start + ((place - from) / (to - from)) * (end - start)),
    ticks: (count: number) => tickValues(low, high, niceStep((high - low) / count)).map(Number),
  });
}
