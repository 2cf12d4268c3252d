import type { ProductProfile } from '../products/product-profile';

export type LightChartResolution = '1' | '5' | '1D';

export interface LightChartModeOption {
  value: LightChartResolution;
  label: string;
}

const MODE_OPTIONS: readonly LightChartModeOption[] = [
  { value: '1', label: '分时' },
  { value: '5', label: '5日' },
  { value: '1D', label: '日K' },
];

/** Every product offers every mode. */
export function getAvailableLightChartModeOptions(_profile?: ProductProfile | null): LightChartModeOption[] {
  return [...MODE_OPTIONS];
}

export function resolveEffectiveLightChartResolution(
  profile: ProductProfile | null | undefined,
  current: string,
): LightChartResolution | undefined {
  const allowed = getAvailableLightChartModeOptions(profile).map((option) => option.value);
  return allowed.find((value) => value === current) ?? allowed.find((value) => value === '1') ?? allowed[0];
}

export type LightChartSeriesStyle = 'baseline' | 'candlestick';

export function defaultMainSeriesStyleForResolution(resolution: string): LightChartSeriesStyle {
  return resolution === '1D' ? 'candlestick' : 'baseline';
}

export function resolveLightChartMainSeriesStyle(
  resolution: string,
  styleByResolution: Readonly<Partial<Record<string, LightChartSeriesStyle>>> | null | undefined,
): LightChartSeriesStyle {
  return styleByResolution?.[resolution] ?? defaultMainSeriesStyleForResolution(resolution);
}
