import { isDisplayablePrice } from '@/shared-core/format/prices';
import type {
  LiveMarketDto,
  UnderlyingDto as LiveUnderlyingDto,
  OptionSeriesDto,
} from '@/shared-core/quotes/market-dto';
import type { ScheduleDto } from '../calendar/market-schedule';
import type { PriceFormatDto } from '../format/price-format';
import type { ExerciseStyle, InstrumentType, ProfileSource, SettlementStyle } from '../pricing/option-types';

// The market data object as the service sends it. What live values change in it is the base's.

export interface SeriesDto extends OptionSeriesDto {
  /** series name, unique in the object */
  n: string;
  /** maturity where it is not the expiration */
  mat?: string | number | null;
  /** root symbol, the chain key when absent */
  r?: string;
  /** contract multiplier, 100 when absent */
  x?: number;
  ss: SettlementStyle;
  /** expiration style, carried as it is */
  es?: number;
  ae: ExerciseStyle;
  /** units of the underlying for one contract; when absent 1 of a future, else 100 */
  spc?: number;
  pf: PriceFormatDto;
  /** further deliverables: symbol to units */
  d?: Readonly<Record<string, number>>;
  /** key of its schedule */
  sh: string | number;
}

export interface UnderlyingDto extends LiveUnderlyingDto {
  s: string;
  /** name; that of a fund holds "ETF" */
  n: string;
  t: InstrumentType;
  /** where the price comes from */
  md?: ProfileSource;
  sh: string | number;
  pf: PriceFormatDto;
  /** contract multiplier, 1 when absent */
  x?: number;
  /** previous close */
  p?: number | string | null;
  /** the exchange's contract code */
  cc?: string | null;
}

export interface InstrumentsDto {
  i: readonly UnderlyingDto[];
  /** by the symbol of the underlying */
  c?: Readonly<Record<string, SeriesDto | readonly SeriesDto[]>>;
  s: Readonly<Record<string, ScheduleDto>> | readonly ScheduleDto[];
}

export interface MarketContextDto {
  i: InstrumentsDto;
  /** annual rates by term: "1d", "3m", "1y" */
  r: Readonly<Record<string, number>>;
}

export interface MarketDataDto extends LiveMarketDto {
  context: MarketContextDto;
}

/** A figure that may come as a text or not at all. */
export function readFigure(value: number | string | null | undefined): number {
  return typeof value === 'number' ? value : Number.parseFloat(value ?? '');
}

/** The same of a price: one that nobody asks or bids for is none. */
export function readPrice(value: number | string | null | undefined): number {
  const price = readFigure(value);
  return isDisplayablePrice(price) ? price : Number.NaN;
}

export function findSchedule(context: MarketContextDto, key: string | number): ScheduleDto {
  const schedule = (context.i.s as Record<string | number, ScheduleDto>)[key];
  if (!schedule) throw new Error(`Schedule ${key} not found in context`);
  return schedule;
}
