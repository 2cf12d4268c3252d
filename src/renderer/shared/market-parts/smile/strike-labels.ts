const STEPS = [0.01, 0.1, 1, 10, 100, 1000, 10_000].flatMap((size) => [size, 2 * size, 2.5 * size, 5 * size]);

const isMultiple = (strike: number, step: number) => {
  const times = strike / step;
  return Math.abs(times - Math.round(times)) < 1e-6;
};

/** Labels for an axis of strikes: at round strikes, never at a price between them, for which there is no option. */
export function strikeLabels(strikes: readonly number[], most = 12): { readonly customValues?: number[] } {
  const choices = STEPS.map((step) => strikes.filter((strike) => isMultiple(strike, step)));
  const [customValues] = choices
    .filter(({ length }) => length <= most)
    .sort((one, other) => other.length - one.length);
  return customValues && customValues.length > 1 ? { customValues } : {};
}
