import { addDays, DAY_MS, dayCode } from '@/shared-core/clock';
import type { OptionChain } from '../../market/options/option-quote';
import type { OptionSeries } from '../../market/options/series';
import { ServiceFailure } from '../failure';
import { figure, sumOf } from '../figures';
import type { Look, MarketView } from '../market-view';
import { zonedTime } from '../times';
import { type BusinessRoute, research } from './business-api';
import { type ContractValue, contractValues } from './contract-values';
import { pageOf, readSnapshot } from './snapshot';

const PREFIX = 'market/option-time-value';

/** M2705 */
const seriesKey = ({ product, exp }: OptionSeries) => product.optionCode + exp.slice(2);

function listSeries({ market, at }: MarketView): OptionSeries[] {
  const futures = market.products.filter(({ isFund, isOverseas }) => !isFund && !isOverseas);
  return futures.flatMap((product) => market.series(product, at)).filter(({ expiry }) => expiry > at);
}

function requireSeries(view: MarketView, key = ''): OptionSeries {
  const series = listSeries(view).find((month) => seriesKey(month) === key);
  if (!series) throw new ServiceFailure(404, `没有合约月份 ${key}`);
  return series;
}

/** Sums over contracts, each with its open interest. */
interface Totals {
  known: number;
  eligible: number;
  weighted: number;
  timeValue: number;
  decayHour: number;
  decayDay: number;
  issues: Record<string, number>;
}

function totalsOf(values: readonly ContractValue[], query: URLSearchParams): Totals {
  const [cp, scope] = [query.get('cp') ?? 'all', query.get('scope') ?? 'all'];
  const asked = values.filter(
    ({ quote, moneyness }) =>
      (cp === 'all' || quote.right === cp) && (scope === 'all' || moneyness !== 'itm'),
  );
  const held = asked.filter(({ quote }) => quote.openInterest > 0);
  const total = (read: (value: ContractValue) => number) =>
    sumOf(held, (value) => read(value) * value.quote.openInterest);
  const issues: Record<string, number> = {};
  for (const issue of asked.flatMap((value) => value.issues)) issues[issue] = (issues[issue] ?? 0) + 1;
  return {
    known: asked.length,
    eligible: asked.filter((value) => value.issues.length === 0).length,
    weighted: held.length,
    timeValue: total(({ timeValue }) => timeValue),
    decayHour: total(({ decayHour }) => decayHour),
    decayDay: total(({ decayDay }) => decayDay),
    issues,
  };
}

const share = (part: number, whole: number) => (whole > 0 ? figure((100 * part) / whole) : null);

const METRICS: Readonly<Record<string, (totals: Totals) => number | null>> = {
  decay_24h_pct: ({ decayDay, timeValue }) => share(decayDay, timeValue),
  decay_1h_pct: ({ decayHour, timeValue }) => share(decayHour, timeValue),
  time_value_cny: ({ timeValue }) => Math.round(timeValue),
};

function tradingDaysLeft({ market, at }: MarketView, { product, expDate }: OptionSeries): number {
  let days = 0;
  for (let date = addDays(at, 1); dayCode(date) <= expDate; date = addDays(date, 1)) {
    if (market.sessionsOn(dayCode(date), product)) days++;
  }
  return days;
}

function contractRow(chain: OptionChain, { quote, moneyness, issues }: ContractValue) {
  const { series, price, rate, time, isOpen } = chain;
  const observed = zonedTime(time);
  return {
    contract_id: quote.code,
    instrument: quote.code,
    series: seriesKey(series),
    exchange: series.product.exchange,
    cp: quote.right,
    strike: quote.strike,
    bid: quote.bid,
    ask: quote.ask,
    last_price: quote.last,
    last_observed_at: observed,
    observed_at: observed,
    forward: price,
    forward_observed_at: observed,
    multiplier: series.terms.multiplier,
    expiry_at: zonedTime(series.expiry),
    rate: figure(rate),
    metrics: { iv: figure(quote.volatility) },
    freshness: isOpen ? 'realtime' : 'stale',
    market_state: isOpen ? 'open' : 'closed',
    issues,
    eligible: issues.length === 0,
    quality_status: issues.length === 0 ? 'ok' : 'limited',
    moneyness,
  };
}

/** How much of the options' prices melts with time. */
export function timeValueRoutes(look: Look): BusinessRoute[] {
  const metaOf = (id: string, view: MarketView) => {
    const isOpen = listSeries(view).some(({ product }) => view.market.momentAt(view.at, product).isOpen);
    const generated = zonedTime(view.at);
    return {
      snapshot_id: id,
      freshness: isOpen ? 'realtime' : 'eod',
      market_state: isOpen ? 'open' : 'closed',
      generated_at: generated,
      served_at: zonedTime(look().at),
    };
  };
  return [
    research(`${PREFIX}/heatmap/points`, ({ query }) => {
      const { id, view } = readSnapshot(look, query);
      const metric = METRICS[query.get('metric') ?? 'decay_24h_pct'];
      if (!metric) throw new ServiceFailure(422, '未知的指标');
      const { data, pagination } = pageOf(listSeries(view), query);
      const points = data.map((series) => ({
        series: seriesKey(series),
        symbol: series.product.optionCode,
        name: series.product.name,
        exchange: series.product.exchange,
        x: figure((series.expiry - view.at) / DAY_MS),
        value: metric(totalsOf(contractValues(view.market.chain(series, view.at)), query)),
      }));
      return { data: points, pagination, meta: metaOf(id, view) };
    }),
    research(`${PREFIX}/summary`, ({ query }) => {
      const { id, view } = readSnapshot(look, query);
      const series = listSeries(view);
      const chains = series.map((month) => view.market.chain(month, view.at));
      const totals = totalsOf(chains.flatMap(contractValues), query);
      return {
        data: {
          variety_count: new Set(series.map(({ product }) => product.code)).size,
          series_count: series.length,
          coverage: { known_contracts: totals.known, eligible_contracts: totals.eligible },
          metrics: { time_value_cny: Math.round(totals.timeValue) },
          observation_range: { max: zonedTime(Math.max(...chains.map(({ time }) => time))) },
        },
        meta: metaOf(id, view),
      };
    }),
    research(`${PREFIX}/series/:series/summary`, ({ params, query }) => {
      const { id, view } = readSnapshot(look, query);
      const series = requireSeries(view, params.series);
      const chain = view.market.chain(series, view.at);
      const totals = totalsOf(contractValues(chain), query);
      return {
        data: {
          freshness: chain.isOpen ? 'realtime' : 'eod',
          expiry_at: zonedTime(series.expiry),
          dte_calendar_now: figure((series.expiry - view.at) / DAY_MS),
          dte_trading_now: tradingDaysLeft(view, series),
          metrics: {
            decay_24h_pct: share(totals.decayDay, totals.timeValue),
            time_value_cny: Math.round(totals.timeValue),
            decay_1h_cny: Math.round(totals.decayHour),
            decay_24h_cny: Math.round(totals.decayDay),
          },
          coverage: {
            weighted_contracts: totals.weighted,
            eligible_contracts: totals.eligible,
            known_contracts: totals.known,
            eligible_fraction: totals.known > 0 ? figure(totals.eligible / totals.known) : null,
            issue_counts: totals.issues,
          },
          valuation_asof: zonedTime(chain.time),
        },
        meta: metaOf(id, view),
      };
    }),
    research(`${PREFIX}/series/:series/contracts`, ({ params, query }) => {
      const { id, view } = readSnapshot(look, query);
      const chain = view.market.chain(requireSeries(view, params.series), view.at);
      const rows = contractValues(chain).map((value) => contractRow(chain, value));
      return { ...pageOf(rows, query), meta: metaOf(id, view) };
    }),
    research(`${PREFIX}/series/:series/atm-pair`, ({ params, query }) => {
      const { id, view } = readSnapshot(look, query);
      const values = contractValues(view.market.chain(requireSeries(view, params.series), view.at));
      const [call, put] = values.filter(({ moneyness }) => moneyness === 'atm');
      return { data: { call_id: call?.quote.code, put_id: put?.quote.code }, meta: metaOf(id, view) };
    }),
  ];
}
