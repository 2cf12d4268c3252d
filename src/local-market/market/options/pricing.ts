/** The terminal's own pricing, not from the folder's index, which loads the whole strategy engine. */
export { RateCalculator } from '@/strategy-core/calendar/rate-calculator';
export { StrategyMath } from '@/strategy-core/math/strategy-math';
export { getOptionGreeks } from '@/strategy-core/pricing/option-greeks';
export { OptionPricingCalculator } from '@/strategy-core/pricing/option-pricing-calculator';
export { ExerciseStyle, OptionType } from '@/strategy-core/pricing/option-types';
