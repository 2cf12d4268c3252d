import { parseDay } from '@/shared-core/clock';
import { calculateRemainingDays } from '@/shared-core/instruments/days-to-expiry';
import type { AvailableExpiration } from '@/shared-core/products/product-profile';
import { getAvailableLightChartModeOptions } from '@/shared-core/series/light-chart-modes';
import { INDICATORS } from '../chart/indicators';

/** As the header counts them; none when the day is not known. */
export function resolveDaysToExpiry(
  expiration: string,
  availableExpirations: readonly AvailableExpiration[],
): number | undefined {
  const expDate = availableExpirations.find(({ exp }) => exp === expiration)?.expDate ?? '';
  return parseDay(expDate) === null ? undefined : calculateRemainingDays(expDate);
}

export interface ColorKeyItem {
  readonly key: string;
  readonly label: string;
  readonly color: string;
}

/** In the order of the card. */
const COLOR_KEY: readonly ColorKeyItem[] = [
  ...['volatility', 'rv', 'skew', 'openInterest'].flatMap(
    (key) => INDICATORS.find((indicator) => indicator.key === key) ?? [],
  ),
  { key: 'expectedMove', label: '预期波动', color: 'var(--zent-red)' },
];

/** What the card says of the chart beside its picture. */
export function buildChartShareViewMeta(
  resolution: string,
  enabledIndicators: readonly string[],
  showExpectedMoveLines: boolean,
) {
  const mode = getAvailableLightChartModeOptions().find(({ value }) => value === resolution);
  const isShown = ({ key }: ColorKeyItem) =>
    key === 'expectedMove' ? showExpectedMoveLines : enabledIndicators.includes(key);
  return { modeLabel: mode?.label ?? resolution, colorKey: COLOR_KEY.filter(isShown) };
}
