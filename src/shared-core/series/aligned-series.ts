import { buildTrailingMarketCloseTimes } from '../calendar/query-windows';
import type { Moment } from '../clock';
import {
  type CandlePoint,
  EMPTY_PRICE_POINT_CHANGE,
  mapRowsToCandles,
  OPTION_OHLC_START,
  type PricePoint,
  type SeriesRow,
  toPricePoint,
  toVolatilityPoint,
  UNDERLYING_OHLC_START,
  type VolatilityPoint,
} from './series-points';

export interface OptionWithUnderlyingResponse {
  option_series?: readonly SeriesRow[] | null;
  underlying_series?: readonly SeriesRow[] | null;
}

interface OptionWithUnderlyingSeries {
  optionPriceSeries: PricePoint[];
  ivSeries: VolatilityPoint[];
  underlyingPriceSeries: PricePoint[];
  atmvSeries: VolatilityPoint[];
  optionCandles: CandlePoint[];
  underlyingCandles: CandlePoint[];
}

export interface AlignedOptionSeries {
  alignedPrice: PricePoint[];
  alignedUnderlying: PricePoint[];
  alignedIv: VolatilityPoint[];
  alignedAtmv: VolatilityPoint[];
  optionCandles: CandlePoint[];
  underlyingCandles: CandlePoint[];
}

export function prepareOptionWithUnderlyingSeries(
  response: OptionWithUnderlyingResponse,
): OptionWithUnderlyingSeries {
  const option = response.option_series ?? [];
  const underlying = response.underlying_series ?? [];
  return {
    optionPriceSeries: option.map(toPricePoint),
    ivSeries: option.map(toVolatilityPoint),
    underlyingPriceSeries: underlying.map(toPricePoint),
    atmvSeries: underlying.map(toVolatilityPoint),
    optionCandles: mapRowsToCandles(option, OPTION_OHLC_START),
    underlyingCandles: mapRowsToCandles(underlying, UNDERLYING_OHLC_START),
  };
}

const emptyPricePoint = (time: string): PricePoint => [
  time,
  null,
  EMPTY_PRICE_POINT_CHANGE,
  null,
  null,
  null,
  null,
];
const emptyVolatilityPoint = (time: string): VolatilityPoint => [time, null];

/** Puts an option's and its underlying's series on one time axis, with empty points where one has none. */
export function alignOptionWithUnderlyingTimeAxis(
  series: OptionWithUnderlyingSeries & { trailingTimes?: readonly string[] },
): AlignedOptionSeries {
  const times = [...series.optionPriceSeries, ...series.underlyingPriceSeries].map(([time]) => time);
  const axis = [...new Set([...times, ...(series.trailingTimes ?? [])])].filter(Boolean).sort();
  const align = <T extends PricePoint | VolatilityPoint>(
    points: readonly T[],
    empty: (time: string) => T,
  ): T[] => {
    const byTime = new Map(points.map((point) => [point[0], point]));
    return axis.map((time) => byTime.get(time) ?? empty(time));
  };
  return {
    alignedPrice: align(series.optionPriceSeries, emptyPricePoint),
    alignedUnderlying: align(series.underlyingPriceSeries, emptyPricePoint),
    alignedIv: align(series.ivSeries, emptyVolatilityPoint),
    alignedAtmv: align(series.atmvSeries, emptyVolatilityPoint),
    optionCandles: series.optionCandles,
    underlyingCandles: series.underlyingCandles,
  };
}

/** The axis of a day in progress reaches to the close. */
export function buildAlignedOptionWithUnderlyingSeries(
  response: OptionWithUnderlyingResponse,
  { freq, now }: { freq?: string; now?: Moment } = {},
): AlignedOptionSeries {
  const series = prepareOptionWithUnderlyingSeries(response);
  const times = [...series.optionPriceSeries, ...series.underlyingPriceSeries].map(([time]) => time);
  const trailingTimes = buildTrailingMarketCloseTimes({ times, freq, now, fillUntilClose: true });
  return alignOptionWithUnderlyingTimeAxis({ ...series, trailingTimes });
}
