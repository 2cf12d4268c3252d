import { DAY_MS } from '@/shared-core/clock';
import type { MarketView } from '../market-view';
import type { NewWatchlistItem } from './watchlist-routes';

const FOLLOWED = ['M', 'CU', 'AU', 'RB', 'SC', 'IF', '510300'];
/** What was the nearest month then has ended by now. */
const LONG_AGO = 40 * DAY_MS;

/** What the demo user keeps an eye on: main months, some fixed ones beside them, and one that has ended. */
export function demoWatchlist({ market, at }: MarketView): NewWatchlistItem[] {
  const itemOf = (code: string, exp?: string): NewWatchlistItem => {
    const { name, exchange, sector } = market.product(code)!;
    return {
      symbol: exp ? `${code}:${exp}` : code,
      name: `${name}:${exp ? exp.slice(2) : '主力'}`,
      exchange,
      sector: sector.code,
    };
  };
  return [
    ...FOLLOWED.map((code) => itemOf(code)),
    itemOf('M', market.mainUnderlying(market.product('M')!, at).exp),
    itemOf('RB', market.series(market.product('RB')!, at).at(-1)?.exp),
    itemOf('CU', market.underlyings(market.product('CU')!, at - LONG_AGO)[0]?.exp),
  ];
}
