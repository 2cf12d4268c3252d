import type { Currency } from '@/shared-core/format/currency';
import { formatNumber } from '@/shared-core/format/numbers';
import { formatPriceWithFallback, type PriceFormatLike } from '@/shared-core/format/prices';
import { formatMagnitude, formatPercentValue } from '@/strategy-core/display/formatters';
import { StrategyValueFormat } from '@/strategy-core/display/strategy-value-format';
import { OutputType } from '@/strategy-core/strategy/output-type';

/** What the chart's values are, with their unit. */
export const getValueAxisNames = ({ name }: Currency): Record<OutputType, string> => ({
  [OutputType.ProfitLoss]: `盈亏（${name}）`,
  [OutputType.PercentProfitLoss]: '盈亏（%）',
  [OutputType.ContractValue]: '合约价值',
  [OutputType.PercentCollateral]: '占保证金（%）',
  [OutputType.PercentMaxRisk]: '占最大风险（%）',
  [OutputType.Delta]: `$Delta（${name}）`,
  [OutputType.Theta]: `$Theta（${name}）`,
  [OutputType.Gamma]: `$Gamma（${name}）`,
  [OutputType.Vega]: `$Vega（${name}）`,
  [OutputType.Rho]: `$Rho（${name}）`,
});

export function formatChartValue(
  type: OutputType,
  value: number,
  optionPriceFormat: PriceFormatLike,
  currency: Currency,
): string {
  switch (type) {
    case OutputType.ProfitLoss:
      return StrategyValueFormat.price(value, 0, currency);
    case OutputType.ContractValue:
      return formatPriceWithFallback(optionPriceFormat, value);
    case OutputType.PercentProfitLoss:
    case OutputType.PercentMaxRisk:
    case OutputType.PercentCollateral:
      return formatPercentValue(value);
    default:
      return formatMagnitude(value);
  }
}

/** An option on a fund may be worth less than a hundredth; nothing is traded in more than four decimals. */
export const formatYAxisTickLabel = (value: number) => formatNumber(value, 4);
