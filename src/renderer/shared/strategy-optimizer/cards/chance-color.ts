type Stop = readonly [pct: number, red: number, green: number, blue: number];

/** From a poor chance of profit to a good one. */
const COLOR_SCALE: readonly Stop[] = [
  [0, 158, 0, 0],
  [0.2, 203, 128, 0],
  [0.4, 223, 206, 0],
  [0.6, 108, 189, 0],
  [0.7, 50, 189, 0],
  [1, 8, 110, 0],
];

/** `chance`: 0 to 1 */
export function calculateChanceColor(chance: number): string {
  const found = COLOR_SCALE.findIndex(([pct], index) => index > 0 && pct > chance);
  const upperIndex = found < 0 ? COLOR_SCALE.length - 1 : found;
  const [upperPct, ...upper] = COLOR_SCALE[upperIndex]!;
  const [lowerPct, ...lower] = COLOR_SCALE[upperIndex - 1]!;
  const weight = (chance - lowerPct) / (upperPct - lowerPct);
  const channels = upper.map((channel, index) => Math.floor(lower[index]! * (1 - weight) + channel * weight));
  return `rgb(${channels.join(', ')})`;
}
