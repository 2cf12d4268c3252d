export {
  calculateChangePercentage,
  calculateChangePercentageWithPercent,
  clamp,
  formatCurrencyAmount,
  formatNumber,
  formatNumberWithChineseUnit,
  formatNumberWithSign,
  formatPercentageValue,
  isFiniteNumber,
  roundNumber,
  toFiniteNumber,
  toFiniteNumberOrNull,
  toOverlayPercent,
} from './numbers';
export {
  formatPriceWithFallback,
  getTickPrecision,
  isDisplayablePrice,
  type PriceFormatLike,
  roundPriceToTick,
} from './prices';
export { getColorByNumberSign, getColorByParsedNumberSign } from './sign-colors';
