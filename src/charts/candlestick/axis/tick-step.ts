import { TICK_COUNT } from '../constants';

/** 1, 2 or 5 times a power of ten, near what is asked. 0 when nothing is. */
export function niceStep(raw: number): number {
  if (!(raw > 0) || !Number.isFinite(raw)) return 0;
  const power = Math.floor(Math.log10(raw));
  const lead = raw / 10 ** power;
  const [digit, exponent] =
    lead < 1.5 ? [1, power] : lead < 3.5 ? [2, power] : lead < 7.5 ? [5, power] : [1, power + 1];
  // Through its text: 3 * 0.1 is not 0.3.
  return Number(`${digit}e${exponent}`);
}

/** The step between levels on an axis of that height, so wide that their labels stand apart and none is left out. */
export function levelStep(range: number, height: number, leastDistance: number): number {
  let step = niceStep(range / TICK_COUNT);
  // Levels stand on whole pixels: some are nearer than the exact distance.
  const distance = () => Math.floor((step / range) * height);
  while (step > 0 && height > 0 && distance() <= leastDistance) step = niceStep(step * 2.2);
  return step;
}

/** Decimals that write the number exactly. */
export function decimalsOf(value: number): number {
  const [digits = '', exponent = '0'] = String(value).split('e');
  return Math.max(0, (digits.split('.')[1]?.length ?? 0) - Number(exponent));
}

/** Whole multiples of the step from one value to another, as texts of its decimals. */
export function tickValues(from: number, to: number, step: number): string[] {
  if (!(step > 0) || !(to >= from)) return [];
  const decimals = Math.min(100, decimalsOf(step));
  const first = Math.ceil(from / step);
  const last = Math.floor(to / step);
  // Where a step no longer changes the value there are no levels to tell apart.
  if (first + 1 === first || last - first > 1000) return [];
  return Array.from({ length: Math.max(0, last - first + 1) }, (_, at) => {
    const text = ((first + at) * step).toFixed(decimals);
    return Number(text) === 0 ? (0).toFixed(decimals) : text;
  });
}
