import { formatTime } from '@/shared-core/clock';
import type { PriceBar } from '../../market/history/price-history';
import { figure } from '../figures';
import type { MarketView } from '../market-view';
import { findInstrument, findSeries, isOption } from '../names';

/** Price and volatility of a month, minute by minute through the running trading day. */
export function dayPreview(view: MarketView, code: string) {
  const { market, at } = view;
  const underlying = findInstrument(view, code);
  if (!underlying || isOption(underlying)) return undefined;
  const tradingDay = market.tradingDayAt(at, underlying.product);
  const sessions = market.sessionsOn(tradingDay, underlying.product)?.segments ?? [];
  const span = { from: sessions[0]?.start ?? at, to: at };
  const isOfDay = (bar: Pick<PriceBar, 'tradingDay'>) => bar.tradingDay === tradingDay;
  const series = findSeries(view, code);
  const volatilities = series ? market.volatilityBars(series, 1, span, at).filter(isOfDay) : [];
  const prices = market.underlyingBars(underlying, 1, span, at).filter(isOfDay);
  return {
    symbol: code,
    prices: prices.map(({ time, close }) => [formatTime(time), close]),
    volatilities: volatilities.map(({ time, atm }) => [formatTime(time), figure(atm)]),
    intervals: sessions.map(({ start, end }) => ({ start: formatTime(start), end: formatTime(end) })),
  };
}
