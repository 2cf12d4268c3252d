/** The service marks a volatility that nobody knows with exactly this; volatilities are in percent. */
const NO_VOLATILITY = 100;

export function isValidVol(vol: number | null | undefined): vol is number {
  return vol !== null && vol !== undefined && vol !== NO_VOLATILITY && vol > 0;
}
