/*
 * Holds what differs between the chart of an underlying and that of an option: labels, bars,
 * colours and the closing rows of the tip. The chart description, the legend and the tip take a
 * SeriesKind and read these from it instead of asking which chart they serve. Colours are CSS
 * variables, so they follow the theme.
 */
import type { TipCell } from '@/components/charts/tip-markup';
import { isCandleUp, type SeriesPoint } from './chart-points';
import {
  formatTimeSeriesNumber,
  formatTimeSeriesVolatility,
  formatTradeBreakdownValue,
} from './series-formats';

export const UP = 'var(--zent-red)';
export const DOWN = 'var(--zent-green)';

interface SeriesBar {
  readonly key: string;
  readonly label: string;
  readonly color: string;
}

/**
 * Legend and chart both ask this, so the name, the line and the axis of the volatility come and go
 * together.
 */
export const showsVolatility = (
  points: readonly SeriesPoint[],
  { alwaysShowsVolatility }: SeriesKind,
): boolean => alwaysShowsVolatility || points.some(({ iv }) => iv !== null);

type TipRow = readonly [label: string, value: TipCell];

/** In what the charts of an option and of its underlying differ. */
export interface SeriesKind {
  readonly priceLabel: string;
  readonly volatilityLabel: string;
  /** The price fills the ground below its line. */
  readonly isArea: boolean;
  /** The volatility has its axis and its name also where none is known. */
  readonly alwaysShowsVolatility: boolean;
  /**
   * In the order of the point's lots: the bar at index 1 shows lots[1]. The keys are also the
   * names by which bars are hidden.
   */
  readonly bars: readonly SeriesBar[];
  /** Instead of the bar's own colour. */
  readonly barColorOf?: (point: SeriesPoint) => string;
  /** What the tip says after price and open interest. */
  readonly tipOf: (point: SeriesPoint) => readonly TipRow[];
}

const VOLATILITY = 'var(--series-volatility)';

const volatilityRow = (label: string, { iv }: SeriesPoint): TipRow[] =>
  iv === null ? [] : [[label, { text: formatTimeSeriesVolatility(iv), color: VOLATILITY }]];

/**
 * The same colour serves the bar and its row in the tip.
 */
const volumeColor = (point: SeriesPoint) => (isCandleUp(point) ? UP : DOWN);

export const UNDERLYING_SERIES: SeriesKind = {
  priceLabel: '标的价格',
  volatilityLabel: '平值隐波',
  isArea: true,
  alwaysShowsVolatility: false,
  bars: [{ key: 'tradeVolume', label: '成交量', color: 'var(--series-volume)' }],
  barColorOf: volumeColor,
  tipOf: (point) => {
    // Points of an underlying carry a single figure, the volume; a null one gets no row.
    const [volume = null] = point.lots;
    const volumeRow: TipRow = ['成交量', { text: formatTimeSeriesNumber(volume), color: volumeColor(point) }];
    return [...(volume === null ? [] : [volumeRow]), ...volatilityRow('平值隐波', point)];
  },
};

/**
 * Same order as the lot columns of options in chart-points: at the bid, between, at the ask.
 * Changing one alone would put figures under the wrong label.
 */
const OPTION_BARS: readonly SeriesBar[] = [
  { key: 'numTradesAtBid', label: '主动卖', color: 'var(--series-sold)' },
  { key: 'numTradesAtMid', label: '中间价成交', color: 'var(--series-volume)' },
  { key: 'numTradesAtAsk', label: '主动买', color: 'var(--series-bought)' },
];

export const OPTION_SERIES: SeriesKind = {
  priceLabel: '期权价格',
  volatilityLabel: '期权隐波',
  isArea: false,
  alwaysShowsVolatility: true,
  bars: OPTION_BARS,
  tipOf: (point) => {
    // Unknown lots add nothing to the total, but a known zero still gets its row, as "0 (0%)"
    // beside other trades.
    const total = point.lots.reduce<number>((sum, lots) => sum + (lots ?? 0), 0);
    const trades = OPTION_BARS.flatMap(({ label, color }, index): TipRow[] => {
      const lots = point.lots[index] ?? null;
      return lots === null ? [] : [[label, { text: formatTradeBreakdownValue(lots, total), color }]];
    });
    // Reversed, so the tip lists trades at the ask first and those at the bid last.
    return [...volatilityRow('期权隐波', point), ...trades.toReversed()];
  },
};
