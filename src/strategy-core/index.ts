export { ClockContext, EngineClock } from './calendar/engine-clock';
export { Expiration } from './calendar/expiration';
export { MarketSchedule, type ScheduleDto } from './calendar/market-schedule';
export { RateCalculator } from './calendar/rate-calculator';
export { StrategyMath } from './math/strategy-math';
export { getOptionGreeks, type OptionGreeks } from './pricing/option-greeks';
export { OptionPricingCalculator } from './pricing/option-pricing-calculator';
export {
  ExerciseStyle,
  InstrumentType,
  MoneynessType,
  OptionType,
  ProfileSource,
  SettlementStyle,
} from './pricing/option-types';
