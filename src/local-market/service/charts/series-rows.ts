import { formatTime } from '@/shared-core/clock';
import { calculateChangePercentageWithPercent } from '@/shared-core/format/numbers';
import type { Underlying } from '../../market/futures/contracts';
import type { PriceBar, TimeSpan } from '../../market/history/price-history';
import type { OptionSeries } from '../../market/options/series';
import { figure } from '../figures';
import type { MarketView } from '../market-view';
import type { OptionChoice } from '../names';
import { shownVolatility } from '../options/quote-records';
import { barsOf } from './bars';

/** The last instant that belongs to a bar; of the running one, now. */
export const lastInstantOf = ({ at }: MarketView, { time }: Pick<PriceBar, 'time'>): number =>
  Math.min(time - 1, at);

const changeText = ({ previousClose, close }: PriceBar) =>
  calculateChangePercentageWithPercent(previousClose, close);

/** Lots sold at the bid, bought at the ask and dealt between them: buyers press where a bar closes high. */
function splitLots({ low, high, close, volume }: PriceBar): [atBid: number, atAsk: number, between: number] {
  const pressure = high > low ? (close - low) / (high - low) : 0.5;
  const atAsk = Math.round(volume * (0.42 + 0.16 * pressure));
  const atBid = Math.round((volume - atAsk) * 0.82);
  return [atBid, atAsk, volume - atAsk - atBid];
}

/** Time, price, change, open interest, lots at bid, ask and between, open, high, low, volume, volatility. */
export function optionRows(view: MarketView, option: OptionChoice, minutes: number, span: TimeSpan) {
  const { series, right, strike } = option;
  return barsOf(view, option, minutes, span).map((bar) => [
    formatTime(bar.time),
    bar.close,
    changeText(bar),
    bar.openInterest,
    ...splitLots(bar),
    bar.open,
    bar.high,
    bar.low,
    bar.volume,
    shownVolatility(view.market.option(series, right, strike, lastInstantOf(view, bar)) ?? { volatility: 0 }),
  ]);
}

/** Time, price, change, open interest, open, high, low, volume, volatility of the month's options at the price. */
export function underlyingRows(
  view: MarketView,
  underlying: Underlying,
  series: OptionSeries | undefined,
  minutes: number,
  span: TimeSpan,
) {
  const volatilities = new Map(
    series && view.market.volatilityBars(series, minutes, span, view.at).map(({ time, atm }) => [time, atm]),
  );
  return barsOf(view, underlying, minutes, span).map((bar) => [
    formatTime(bar.time),
    bar.close,
    changeText(bar),
    bar.openInterest,
    bar.open,
    bar.high,
    bar.low,
    bar.volume,
    volatilities.has(bar.time) ? figure(volatilities.get(bar.time) ?? 0) : null,
  ]);
}
