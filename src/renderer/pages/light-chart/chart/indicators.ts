import type { LightChartResolution } from '@/shared-core/series/light-chart-modes';

/** The same in all themes. */
export const OPEN_INTEREST_COLOR = '#ffd000';

export interface Indicator {
  readonly key: 'volatility' | 'rv' | 'openInterest' | 'skew';
  readonly label: string;
  readonly color: string;
  /** Every mode when absent. */
  readonly mode?: LightChartResolution;
}

/** What can be laid over the prices, or shown below them; the volume is always there. */
export const INDICATORS: readonly Indicator[] = [
  { key: 'volatility', label: '平值隐波', color: 'var(--zent-iv)' },
  { key: 'rv', label: '实波', color: 'var(--zent-rv)', mode: '1D' },
  { key: 'openInterest', label: '持仓量', color: OPEN_INTEREST_COLOR },
  { key: 'skew', label: '偏度', color: 'var(--zent-skew)' },
];

/** Funds have no open interest. */
export const indicatorsOf = ({ isETF }: { isETF: boolean }): readonly Indicator[] =>
  isETF ? INDICATORS.filter(({ key }) => key !== 'openInterest') : INDICATORS;
