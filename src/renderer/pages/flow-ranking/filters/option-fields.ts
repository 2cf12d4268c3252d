/** A figure or text by which options can be screened. */
interface FieldFacts {
  /**
   * Shown to the user in descriptions of a filter, followed by the value, so it has to read well
   * in front of a colon or a >= sign.
   */
  label: string;
  /** Of an option's row, and of a condition sent to the service. */
  field: string;
  description: string;
  /**
   * Printed straight after a figure, without a space. Only percent() sets it, and a field without
   * one is described by its bare figure.
   */
  unit?: string;
}

/**
 * The ends may be negative, as a change in lots can be.
 */
interface NumberLimits {
  min: number;
  max: number;
  step: number;
  /**
   * Counts characters and not digits, so a sign and a decimal point need room too: -100.0 takes 6,
   * and -500000 takes 7.
   */
  maxLength: number;
}

/**
 * Checking type narrows a config to one shape: only a select has options, and only a range has min
 * and max. Within ranges, inputType tells whether decimalPlaces is there.
 */
export type OptionFieldConfig = FieldFacts &
  (
    | { type: 'string'; inputType: 'text'; maxLength: number }
    | ({ type: 'range'; inputType: 'integer' } & NumberLimits)
    | ({ type: 'range'; inputType: 'decimal'; decimalPlaces: number } & NumberLimits)
    | { type: 'select'; options: readonly { label: string; value: string }[] }
  );

/**
 * The const assertion keeps 'string' and 'text' as literal types. Widened to string, the spread
 * result would no longer fit the union above.
 */
const text = (maxLength: number) => ({ type: 'string', inputType: 'text', maxLength }) as const;
const integer = (min: number, max: number, maxLength: number) =>
  ({ type: 'range', inputType: 'integer', min, max, step: 1, maxLength }) as const;
/**
 * Step and decimalPlaces belong together: 0.1 is one decimal. Limits are in percent, so 20 stands
 * for 20% and not for 0.2.
 */
const percent = (min: number, max: number, maxLength: number) =>
  ({
    type: 'range',
    inputType: 'decimal',
    unit: '%',
    min,
    max,
    step: 0.1,
    decimalPlaces: 1,
    maxLength,
  }) as const;

/**
 * Each field may occur once only, since the map below keeps just the last entry of a repeated key.
 */
export const FIELD_CONFIGS: readonly OptionFieldConfig[] = [
  { label: '合约', field: 'full_name', description: '期权合约中文名称', ...text(50) },
  { label: '合约代码', field: 'contract_code', description: '期权合约代码', ...text(30) },
  { label: '实虚值', field: 'otmPct', description: '期权合约的实虚值程度百分比', ...percent(-100, 500, 6) },
  { label: '成交量', field: 'volume', description: '期权合约的成交数量', ...integer(0, 1_000_000, 7) },
  {
    label: '成交额',
    field: 'volume_value',
    description: '期权合约的成交金额',
    ...integer(0, 1_000_000_000, 10),
  },
  { label: '持仓量', field: 'oi', description: '当前持仓量', ...integer(0, 1_000_000, 7) },
  { label: '昨持仓', field: 'prevOi', description: '前一交易日持仓量', ...integer(0, 1_000_000, 7) },
  { label: '增仓量', field: 'oiChange', description: '持仓量变化', ...integer(-500_000, 500_000, 7) },
  { label: '增仓率', field: 'oiChangePct', description: '持仓量变化百分比', ...percent(-100, 1000, 6) },
  {
    label: '增仓额',
    field: 'oiChangeVal',
    description: '持仓量变化对应的金额',
    ...integer(-100_000_000, 100_000_000, 10),
  },
  {
    label: '主动买占比',
    field: 'ask_percentage',
    description: '在卖价成交的百分比(主动买入)',
    ...percent(0, 100, 5),
  },
  {
    label: '主动卖占比',
    field: 'bid_percentage',
    description: '在买价成交的百分比(主动卖出)',
    ...percent(0, 100, 5),
  },
  {
    label: '中间价占比',
    field: 'mid_percentage',
    description: '在中间价成交的百分比',
    ...percent(0, 100, 5),
  },
  {
    label: '期权类型',
    field: 'optType',
    description: '期权类型',
    type: 'select',
    options: [
      { label: '认购', value: 'C' },
      { label: '认沽', value: 'P' },
    ],
  },
  { label: '涨幅', field: 'ctnPct', description: '期权涨幅百分比', ...percent(-100, 1000, 6) },
];

/**
 * A lookup can miss, and callers differ then: buildRankingConditions takes the field for a range,
 * while describeSavedFilter leaves it out.
 */
export const FIELD_CONFIG_BY_FIELD: ReadonlyMap<string, OptionFieldConfig> = new Map(
  FIELD_CONFIGS.map((config) => [config.field, config]),
);
