import type { ScheduleDto } from '../calendar/market-schedule';
import type { PriceFormatDto } from '../format/price-format';
import type { ExerciseStyle, InstrumentType, ProfileSource, SettlementStyle } from '../pricing/option-types';

// The market data object as the service sends it.

export interface OptionQuoteDto {
  /** bid and ask */
  b?: number | string;
  a?: number | string;
  /** open interest, volume, previous close */
  o?: number;
  v?: number;
  p?: number;
  /** forward price of the underlying */
  f?: number | string;
  /** implied volatility in percent points */
  iv?: number | string;
  de?: number | string;
  ga?: number | string;
  th?: number | string;
  ve?: number | string;
  /** exchange contract code */
  cc?: string;
}

export interface StrikePairDto {
  c?: OptionQuoteDto | null;
  p?: OptionQuoteDto | null;
}

export interface SeriesDto {
  /** series name, unique in the object */
  n: string;
  /** expiration and maturity, YYMMDD or YYYYMMDD */
  exp: string | number;
  mat?: string | number;
  /** root symbol, the chain key when absent */
  r?: string;
  /** contract multiplier, 100 when absent */
  x?: number;
  ss: SettlementStyle;
  /** expiration style, carried as it is */
  es?: number;
  ae: ExerciseStyle;
  /** units of the underlying for one contract, 100 when absent */
  spc?: number;
  pf: PriceFormatDto;
  /** further deliverables: symbol to units */
  d?: Record<string, number>;
  sh: string | number;
  /** strike text to the quotes of call and put */
  s: Record<string, StrikePairDto>;
  /** time of the last update, ISO 8601 */
  ua?: string;
}

export interface UnderlyingDto {
  s: string;
  n: string;
  t: InstrumentType;
  /** where the price comes from */
  md?: ProfileSource;
  sh: string | number;
  pf: PriceFormatDto;
  /** contract multiplier, 1 when absent */
  x?: number;
  /** last price and previous close */
  l: number;
  p: number;
}

export interface InstrumentsDto {
  i: UnderlyingDto[];
  c?: Record<string, SeriesDto | SeriesDto[]>;
  s: Record<string, ScheduleDto> | ScheduleDto[];
}

export interface MarketContextDto {
  i: InstrumentsDto;
  /** annual rates by term: "1d", "3m", "1y" */
  r: Record<string, number>;
}

export interface MarketDataDto {
  context: MarketContextDto;
}

export function findSchedule(context: MarketContextDto, key: string | number): ScheduleDto {
  const schedule = (context.i.s as Record<string | number, ScheduleDto>)[key];
  if (!schedule) throw new Error(`Schedule ${key} not found in context`);
  return schedule;
}
