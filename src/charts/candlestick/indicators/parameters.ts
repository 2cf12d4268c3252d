import type { IndicatorFigure } from '../contract';

const toPeriod = (value: number) => Math.max(1, Math.round(value));

type Numbers<Defaults> = { -readonly [Place in keyof Defaults]: number };

/** What a calculation needs, whatever is given: a missing or unusable place takes the template's own value. */
export function parametersOf<Defaults extends readonly [number, ...number[]]>(
  given: readonly number[],
  defaults: Defaults,
): Numbers<Defaults> {
  return defaults.map((value, i) => (Number.isFinite(given[i]) ? given[i] : value)) as Numbers<Defaults>;
}

export const periodsOf: typeof parametersOf = (given, defaults) =>
  parametersOf(given, defaults).map(toPeriod) as Numbers<typeof defaults>;

/** For indicators that take any number of periods. */
export function allPeriodsOf(given: readonly number[]): number[] {
  return given.filter(Number.isFinite).map(toPeriod);
}

export function line(key: string, title = `${key.toUpperCase()}: `): IndicatorFigure {
  return { key, title, type: 'line' };
}

/** One line a period: "ma1" titled "MA5: ", and so on. */
export function lineForEachPeriod(name: string): (calcParams: number[]) => IndicatorFigure[] {
  const key = name.toLowerCase();
  return (calcParams) =>
    allPeriodsOf(calcParams).map((period, i) => line(`${key}${i + 1}`, `${name}${period}: `));
}
