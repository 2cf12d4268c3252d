import type { CtamapRow } from '@/http/market/ctamap';

/** Bounds as they were typed; an empty text is no bound. */
export interface MarketMetricRange {
  min: string;
  max: string;
}

export const EMPTY_MARKET_METRIC_RANGE: MarketMetricRange = { min: '', max: '' };

export interface MetricPreset {
  label: string;
  range: MarketMetricRange;
}

export interface MarketMetricFieldConfig {
  label: string;
  unit?: string;
  /** What may be entered for either bound. */
  min: number;
  max: number;
  inputType: 'decimal' | 'integer';
  maxLength: number;
  description?: string;
  /** From the row's value to the one that users type: a fraction to percent. */
  displayScale?: number;
  round?: boolean;
  presets?: readonly MetricPreset[];
}

const atLeast = (label: string, value: number): MetricPreset => ({
  label,
  range: { min: String(value), max: '' },
});
const atMost = (label: string, value: number): MetricPreset => ({
  label,
  range: { min: '', max: String(value) },
});

const decimal = (min: number, max: number, maxLength: number) =>
  ({ min, max, maxLength, inputType: 'decimal' }) as const;
const integer = (min: number, max: number) => ({ min, max, maxLength: 3, inputType: 'integer' }) as const;

/** The figures by which the market table can be narrowed, in the order in which they are listed everywhere. */
export const MARKET_METRIC_FIELD_CONFIG_MAP = {
  atmv_current: {
    label: '平值隐波',
    ...decimal(0, 200, 6),
    presets: [atLeast('≥15', 15), atLeast('≥20', 20), atLeast('≥30', 30)],
  },
  atmv_1dchg: {
    label: '隐波变化',
    ...decimal(-20, 20, 7),
    presets: [atLeast('≥+1', 1), atMost('≤-1', -1)],
  },
  valphaT: { label: '隐波涨速', ...decimal(-5, 5, 6) },
  rv22: { label: '实波', ...decimal(0, 200, 6), presets: [atLeast('≥15', 15), atLeast('≥25', 25)] },
  carry: {
    label: '溢价',
    ...decimal(-50, 50, 7),
    description: '波动率溢价',
    presets: [atLeast('>0', 0), atLeast('≥5', 5), atMost('≤0', 0)],
  },
  skew_current: { label: '偏度', ...decimal(-30, 30, 6) },
  atmv_percentile: {
    label: '隐波百分位',
    unit: '%',
    ...integer(0, 100),
    description: '平值隐波历史百分位',
    round: true,
    presets: [atMost('≤20', 20), atLeast('≥50', 50), atLeast('≥80', 80)],
  },
  skew_percentile: {
    label: '偏度百分位',
    unit: '%',
    ...integer(0, 100),
    round: true,
    presets: [atMost('≤20', 20), atLeast('≥80', 80)],
  },
  ctn: {
    label: '标的涨幅',
    unit: '%',
    ...decimal(-20, 20, 7),
    displayScale: 100,
    presets: [atLeast('≥+2%', 2), atMost('≤-2%', -2)],
  },
  remainingDays: {
    label: '剩余时间',
    unit: '天',
    ...integer(0, 365),
    description: '距到期日的剩余天数',
    presets: [atMost('≤7天', 7), atMost('≤30天', 30), atLeast('≥60天', 60)],
  },
} as const satisfies Partial<Record<keyof CtamapRow | 'remainingDays', MarketMetricFieldConfig>>;

export type MarketMetricField = keyof typeof MARKET_METRIC_FIELD_CONFIG_MAP;

export const metricConfig = (field: MarketMetricField): MarketMetricFieldConfig =>
  MARKET_METRIC_FIELD_CONFIG_MAP[field];

export const MARKET_METRIC_FIELD_KEYS = Object.keys(MARKET_METRIC_FIELD_CONFIG_MAP) as MarketMetricField[];

export type MarketMetricFilters = Record<MarketMetricField, MarketMetricRange>;

/** These have a filter of their own in the toolbar. */
export const MARKET_METRIC_TOOLBAR_QUICK_FIELDS = ['atmv_current', 'atmv_percentile'] as const;

export interface MarketMetricQuickFilter {
  label: string;
  patch: Partial<MarketMetricFilters>;
}

export const MARKET_METRIC_QUICK_FILTERS: readonly MarketMetricQuickFilter[] = [
  { label: '隐波≥20', patch: { atmv_current: { min: '20', max: '' } } },
  { label: '隐波高位', patch: { atmv_percentile: { min: '80', max: '' } } },
  { label: '隐波低位', patch: { atmv_percentile: { min: '', max: '20' } } },
  { label: '高溢价', patch: { carry: { min: '5', max: '' } } },
  { label: '近月', patch: { remainingDays: { min: '', max: '30' } } },
];
