import {
  MARKET_METRIC_FIELD_KEYS,
  type MarketMetricFieldConfig,
  type MarketMetricFilters,
  type MarketMetricRange,
  metricConfig,
} from './metric-fields';

export function getBoundError(
  value: number,
  { inputType, min, max }: Pick<MarketMetricFieldConfig, 'inputType' | 'min' | 'max'>,
): string | null {
  if (!Number.isFinite(value)) return '请输入有效数字';
  if (inputType === 'integer' && !Number.isInteger(value)) return '请输入整数';
  if (value < min) return `不能小于 ${min}`;
  return value > max ? `不能大于 ${max}` : null;
}

/** What is wrong with a range, if anything: one thing at a time. */
export function getRangeError(range: MarketMetricRange, config: MarketMetricFieldConfig): string | null {
  const bounds = [range.min, range.max].map((text) => (text.trim() === '' ? null : Number(text)));
  for (const bound of bounds) {
    const error = bound === null ? null : getBoundError(bound, config);
    if (error) return error;
  }
  const [min, max] = bounds;
  return min != null && max != null && min > max ? '最小值不能大于最大值' : null;
}

export const areMetricFiltersValid = (filters: MarketMetricFilters) =>
  MARKET_METRIC_FIELD_KEYS.every((field) => getRangeError(filters[field], metricConfig(field)) === null);

/** What may stand in a field while a number is being typed. */
export const NUMERIC_INPUT_PATTERN = /^-?\d*\.?\d*$/;
