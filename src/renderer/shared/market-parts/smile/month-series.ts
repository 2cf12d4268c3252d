import { isValidVol } from '@/shared-core/quotes/volatility';
import { type ChartSeries, createHighlightPointSeries } from './chart-description';
import { knownFigure, type SmilePoint, type VolatilityExpiryData } from './expiry-data';
import { TODAY_VOLATILITY, YESTERDAY_VOLATILITY } from './smile-looks';
import { forwardLines } from './smile-options';
import { ATM_POINT } from './smile-tips';
import { buildStrikeOpenInterestBars, getStrikeOpenInterestSeriesBaseName } from './strike-open-interest';

/** The market's own volatilities, with their letters and colours. */
export const MARKET_SERIES = [
  ['mktvol_tday_call_bid', 'C', 'green'],
  ['mktvol_tday_call_ask', 'C', 'red'],
  ['mktvol_tday_put_bid', 'P', 'green'],
  ['mktvol_tday_put_ask', 'P', 'red'],
] as const;

export const validPoints = (points: readonly SmilePoint[] = []) =>
  points.filter(([, volatility]) => isValidVol(volatility));

const placedForwards = (data: VolatilityExpiryData, color: string) =>
  forwardLines(color).flatMap((line, index) => {
    const place = knownFigure(index === 0 ? data.forward_td : data.forward_yd);
    return place === null ? [] : [{ ...line, xAxis: place, value: place }];
  });

/** Puts a month's figures into the empty series of its chart. */
export function fillSeries(
  series: readonly ChartSeries[],
  data: VolatilityExpiryData,
  futureColor: string,
): ChartSeries[] {
  const bars = buildStrikeOpenInterestBars(data);
  return series.map((one) => {
    if (one.name === TODAY_VOLATILITY) {
      const markLine = { ...(one.markLine as object), data: placedForwards(data, futureColor) };
      return { ...one, data: validPoints(data.theovol_tday), markLine };
    }
    if (one.name === YESTERDAY_VOLATILITY) return { ...one, data: validPoints(data.theovol_yday) };
    const interest = getStrikeOpenInterestSeriesBaseName(one.name);
    return interest ? { ...one, data: bars[interest] } : one;
  });
}

export const marketSeries = (data: VolatilityExpiryData): ChartSeries[] =>
  MARKET_SERIES.flatMap(([field, letter, color]) => {
    const points = data[field];
    if (!points) return [];
    const label = {
      show: true,
      position: 'inside',
      formatter: letter,
      fontSize: 10,
      color: `var(--zent-${color})`,
    };
    return [
      {
        name: `${field}@${data.expiry}`,
        type: 'scatter',
        symbolSize: 10,
        itemStyle: { color: 'transparent' },
        cursor: 'default',
        label,
        data: points,
      },
    ];
  });

export function atmPointSeries(data: VolatilityExpiryData, color: string): ChartSeries[] {
  const [forward, volatility] = [knownFigure(data.forward_td), knownFigure(data.atmvol_tday)];
  return forward && volatility ? [createHighlightPointSeries(ATM_POINT, [[forward, volatility]], color)] : [];
}
