/*
 * Serves the exposure of options to price moves: the live structure of one month or of all, the
 * replay of a day, and the history of past closes. The live routes go through `findKnown`, which
 * steps back to the previous closing during the first minute of a trading day. The replay does not
 * step back but refuses today's data for the first 30 seconds. The latest and replay routes share
 * one `GammaDays`, so frames worked out for one also serve the other. History names months by the
 * exchange's native code and resolves them with `findNative`.
 */
import {
  GAMMA_PATHS,
  type GexHistoryCatalog,
  type GexHistorySeries,
  type GexLiveStructure,
  type GexReplayFrame,
} from '@/http/gamma/gamma-contract';
import { MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import { toNativeExpiryCode } from '@/shared-core/instruments/composite-code';
import type { Product } from '../../market/catalogue/products';
import { ServiceFailure } from '../failure';
import { type Look, type MarketView, previousClosing, requireProduct, requireSeries } from '../market-view';
import { dateText } from '../times';
import { type BusinessRoute, research } from './business-api';
import { GammaDays, gammaEvents } from './gamma-days';
import { gammaHistory } from './gamma-history';
import { flowsOf, liveStructure } from './gamma-structure';
import { finishedDays } from './trading-days';

const HISTORY_VERSION = '1';

/** In the first moments of a trading day its data have not come. */
const [FIRST_DATA_MS, FIRST_REPLAY_MS] = [MINUTE_MS, 30 * SECOND_MS];

function sinceOpening({ market, at }: MarketView, product: Product): number {
  const today = market.sessionsOn(market.tradingDayAt(at, product), product);
  // Before the first segment starts the result is negative, which also counts as waiting. Without
  // a session the start counts as 0, so the result is huge and no waiting applies. At 45 seconds
  // the structure is still that of the session before, while the replay is already served.
  return at - (today?.segments[0]?.start ?? 0);
}

/** Products whose history is still being checked. */
const UNPUBLISHED = ['PS'];

/** Estimates of how those who made the options' market have to follow the price. */
export function gammaRoutes(look: Look): BusinessRoute[] {
  // Created once for all requests, since its stored frames are of use only if they outlive a
  // single one.
  const days = new GammaDays();
  const find = (params: Readonly<Record<string, string>>) => {
    const view = look();
    return { view, product: requireProduct(view, params.symbol) };
  };
  /** The market as its structure is known: for a minute that of the session before. */
  const findKnown = (params: Readonly<Record<string, string>>) => {
    const { view, product } = find(params);
    const isAwaiting = sinceOpening(view, product) < FIRST_DATA_MS;
    // Only `at` is moved, in a copy of the view, so whatever is read through it afterwards agrees
    // on the same past moment.
    return {
      view: isAwaiting ? { ...view, at: previousClosing(view, product) } : view,
      product,
      isAwaiting,
    };
  };
  // Searches only the months listed at the view's time, so a month that is no longer listed ends
  // in a 404 even if it has past closes.
  const findNative = ({ market, at }: MarketView, product: Product, code = '') => {
    const found = market
      .series(product, at)
      .find(({ exp }) => toNativeExpiryCode(exp, product.exchange) === code);
    if (!found) throw new ServiceFailure(404, `没有合约月份 ${code}`);
    return found;
  };
  return [
    research(GAMMA_PATHS.latest, ({ params, query }): GexLiveStructure => {
      const { view, product, isAwaiting } = findKnown(params);
      const series = requireSeries(view, product, query.get('expiry') ?? '');
      const structure = { ...liveStructure(view, product, [series]), awaiting_session: isAwaiting };
      // While waiting, the answer carries neither events nor flows, and no frames are worked out.
      if (isAwaiting) return structure;
      const day = view.market.tradingDayAt(view.at, product);
      // The frames come first because `gammaEvents` takes the walls and the flip from them to
      // judge each minute's close.
      const frames = days.framesOf(view, series, day);
      const rows = structure.strikes[series.exp] ?? [];
      return {
        ...structure,
        events_by_exp: { [series.exp]: gammaEvents(view, series, day, frames) },
        flows_by_exp: { [series.exp]: flowsOf(view, series, rows) },
      };
    }),
    research(GAMMA_PATHS.strikes, ({ params }): GexLiveStructure => {
      const { view, product, isAwaiting } = findKnown(params);
      const structure = liveStructure(view, product, view.market.series(product, view.at));
      return { ...structure, awaiting_session: isAwaiting };
    }),
    research(GAMMA_PATHS.replay, ({ params, query }): GexReplayFrame[] => {
      const { view, product } = find(params);
      const series = requireSeries(view, product, query.get('expiry') ?? '');
      // Turns `2031-05-06` into `20310506`, the form in which trading days are compared below.
      const day = (query.get('date') ?? '').replaceAll('-', '');
      // This has to come before the frames: for a day without sessions `framesOf` would still
      // return one frame, taken from the present.
      if (!view.market.sessionsOn(day, product)) throw new ServiceFailure(404, '该日没有交易');
      // Only today has to wait for its data; earlier days are served at any time.
      const isToday = day === view.market.tradingDayAt(view.at, product);
      if (isToday && sinceOpening(view, product) < FIRST_REPLAY_MS) {
        throw new ServiceFailure(503, '回放数据准备中，请稍后再试', {
          code: 'UNAVAILABLE',
          result: { reason: 'WARMING_UP' },
        });
      }
      return days.framesOf(view, series, day).map(({ frame }) => frame);
    }),
    research(GAMMA_PATHS.historyContracts, ({ params }): GexHistoryCatalog => {
      const { view, product } = find(params);
      // One finished day is enough, as all months of the product share the same last date.
      const [last = ''] = finishedDays(view, product, 1);
      return {
        version: HISTORY_VERSION,
        publication_status: UNPUBLISHED.includes(product.code) ? 'preview' : 'published',
        contracts: view.market.series(product, view.at).map(({ exp }) => {
          const code = toNativeExpiryCode(exp, product.exchange);
          return { code, label: product.optionCode + code, last_date: dateText(last) };
        }),
      };
    }),
    research(GAMMA_PATHS.historySnapshots, ({ params, query }): GexHistorySeries => {
      const { view, product } = find(params);
      const series = findNative(view, product, params.expiry);
      return {
        symbol: params.symbol ?? '',
        expiry: params.expiry ?? '',
        version: query.get('version') ?? HISTORY_VERSION,
        ...gammaHistory(view, product, series, query),
      };
    }),
  ];
}
