/*
 * Serves five read requests about the time value in option prices and how fast it decays: a
 * heatmap of contract months, a market-wide summary, and for one month its summary, its contracts
 * and its at-the-money pair. Each handler reads a snapshot from the query, gets valued contracts
 * from one shared ValuedMonths store, sums or maps them and adds the meta block. The market-wide
 * handlers value months through the asynchronous all, the single-month ones start with find. Sums
 * belong to the snapshot's instant, while the market state in meta and the days left are taken
 * from a fresh look.
 */
import type { ResearchPage, ResearchReply } from '@/http/client/business-contract';
import {
  TIME_VALUE_PATHS,
  type TimeValueContract,
  type TimeValueMeta,
  type TimeValueMonthSummary,
  type TimeValuePair,
  type TimeValuePoint,
  type TimeValueSummary,
} from '@/http/time-value/time-value-contract';
import { addDays, DAY_MS, dayCode } from '@/shared-core/clock';
import type { OptionChain } from '../../market/options/option-quote';
import type { OptionSeries } from '../../market/options/series';
import { ServiceFailure } from '../failure';
import { figure, sumOf } from '../figures';
import { type Look, listDomestic, type MarketView } from '../market-view';
import { zonedTime } from '../times';
import { type BusinessCall, type BusinessRoute, research } from './business-api';
import type { ContractValue } from './contract-values';
import { pageOf, readSnapshot, type Snapshot } from './snapshot';
import { ValuedMonths } from './valued-months';

/** M2705 */
const seriesKey = ({ product, exp }: OptionSeries) => product.optionCode + exp.slice(2);

/**
 * A month whose expiry equals the view's instant is already left out, so what is listed has time
 * left.
 */
function listSeries(view: MarketView): OptionSeries[] {
  const { market, at } = view;
  return listDomestic(view)
    .flatMap((product) => market.series(product, at))
    .filter(({ expiry }) => expiry > at);
}

/**
 * Compares the built key of each listed month with the one asked for, so the path must carry
 * exactly what seriesKey produces. A month that has expired by the view's instant is not listed
 * and ends in the same 404 as an unknown one.
 */
function requireSeries(view: MarketView, key = ''): OptionSeries {
  const series = listSeries(view).find((month) => seriesKey(month) === key);
  if (!series) throw new ServiceFailure(404, `没有合约月份 ${key}`);
  return series;
}

/** Sums over contracts, each with its open interest. */
interface Totals {
  /**
   * The three counts narrow step by step, known >= eligible >= weighted: contracts asked for,
   * those of them without issues, and those of these with open interest above zero.
   */
  known: number;
  eligible: number;
  weighted: number;
  /**
   * This sum and the two decays cover the weighted contracts alone and stay unrounded; they are 0
   * when weighted is 0, which is why yuan and share look at the base first.
   */
  timeValue: number;
  decayHour: number;
  decayDay: number;
  /**
   * Contracts per issue. One with two issues counts under both, so these can add up to more than
   * known - eligible.
   */
  issues: Record<string, number>;
}

/**
 * Two contracts without issues, worth 100 and 40 in time value with open interest 3 and 0, give
 * known 2, eligible 2, weighted 1 and timeValue 300.
 */
function totalsOf(values: readonly ContractValue[], query: URLSearchParams): Totals {
  const [cp, scope] = [query.get('cp') ?? 'all', query.get('scope') ?? 'all'];
  // Both filters let everything through when absent. A scope other than "all" drops the contracts
  // in the money.
  const asked = values.filter(
    ({ quote, moneyness }) =>
      (cp === 'all' || quote.right === cp) && (scope === 'all' || moneyness !== 'itm'),
  );
  const eligible = asked.filter((value) => value.issues.length === 0);
  // Without open interest a contract would add nothing to the sums; leaving it out here lets
  // weighted tell whether anything was summed.
  const held = eligible.filter(({ quote }) => quote.openInterest > 0);
  const total = (read: (value: ContractValue) => number) =>
    sumOf(held, (value) => read(value) * value.quote.openInterest);
  const issues: Record<string, number> = {};
  // Counted over the contracts asked for, since the eligible ones have no issues by definition.
  for (const issue of asked.flatMap((value) => value.issues)) issues[issue] = (issues[issue] ?? 0) + 1;
  return {
    known: asked.length,
    eligible: eligible.length,
    weighted: held.length,
    timeValue: total(({ timeValue }) => timeValue),
    decayHour: total(({ decayHour }) => decayHour),
    decayDay: total(({ decayDay }) => decayDay),
    issues,
  };
}

/** Nothing counted is not the same as nothing left. */
const yuan = ({ weighted }: Totals, amount: number) => (weighted > 0 ? Math.round(amount) : null);
/**
 * Null stands in for a division by zero: 30 of 1200 is 2.5 percent, 0 of 0 is null.
 */
const share = (part: number, whole: number) => (whole > 0 ? figure((100 * part) / whole) : null);

/**
 * The percentages divide two sums with the same weights, so widely held contracts dominate. Decay
 * 10 of 100 with open interest 1, and 10 of 1000 with 9, give 100 of 9100, about 1.1 percent, not
 * the mean of 10 and 1.
 */
const METRICS: Readonly<Record<string, (totals: Totals) => number | null>> = {
  decay_24h_pct: ({ decayDay, timeValue }) => share(decayDay, timeValue),
  decay_1h_pct: ({ decayHour, timeValue }) => share(decayHour, timeValue),
  time_value_cny: (totals) => yuan(totals, totals.timeValue),
};

/**
 * Starts tomorrow and includes the expiry day: from a Monday to a Friday without holidays it is 4,
 * on the expiry day itself 0. The comparison needs day codes that sort in date order.
 */
function tradingDaysLeft({ market, at }: MarketView, { product, expDate }: OptionSeries): number {
  let days = 0;
  for (let date = addDays(at, 1); dayCode(date) <= expDate; date = addDays(date, 1)) {
    if (market.sessionsOn(dayCode(date), product)) days++;
  }
  return days;
}

/**
 * A bid, ask or volatility of 0 is shown as null, meaning there is none. Contracts with issues
 * stay in the list, marked as limited and not eligible. The three observation times are one and
 * the same, the chain's.
 */
function contractRow(chain: OptionChain, { quote, moneyness, issues }: ContractValue): TimeValueContract {
  const { series, price, rate, time, isOpen } = chain;
  const observed = zonedTime(time);
  return {
    contract_id: quote.code,
    instrument: quote.code,
    series: seriesKey(series),
    exchange: series.product.exchange,
    cp: quote.right,
    strike: quote.strike,
    bid: quote.bid || null,
    ask: quote.ask || null,
    last_price: quote.last,
    last_observed_at: observed,
    observed_at: observed,
    forward: price,
    forward_observed_at: observed,
    multiplier: series.terms.multiplier,
    expiry_at: zonedTime(series.expiry),
    rate: figure(rate),
    metrics: { iv: figure(quote.volatility) || null },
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
  // Created once for all routes, so that a heatmap, a summary and a month's details of the same
  // snapshot share their valuations.
  const months = new ValuedMonths();
  const metaOf = ({ id, view }: Snapshot): TimeValueMeta => {
    // The market's state and served_at describe the moment of the answer, generated_at the
    // snapshot's own.
    const now = look();
    // Some futures without options trade for longer.
    const isOpen = listDomestic(now).some(
      (product) => product.option && now.market.momentAt(now.at, product).isOpen,
    );
    return {
      snapshot_id: id,
      freshness: isOpen ? 'realtime' : 'eod',
      market_state: isOpen ? 'open' : 'closed',
      generated_at: zonedTime(view.at),
      served_at: zonedTime(now.at),
    };
  };
  // The month is sought as of the snapshot, not of now, and a missing one throws before anything
  // is valued.
  const find = ({ params, query }: BusinessCall) => {
    const snapshot = readSnapshot(look, query);
    return { snapshot, ...months.of(snapshot, requireSeries(snapshot.view, params.series)) };
  };
  return [
    research(TIME_VALUE_PATHS.heatmap, async ({ query }): Promise<ResearchPage<TimeValuePoint>> => {
      const snapshot = readSnapshot(look, query);
      const metric = METRICS[query.get('metric') ?? 'decay_24h_pct'];
      // Checked before any month is valued, as valuing is the slow part.
      if (!metric) throw new ServiceFailure(422, '未知的指标');
      // Paging comes first, so that just the months on the page have to be valued.
      const { data, pagination } = pageOf(listSeries(snapshot.view), query);
      const valued = await months.all(snapshot, data);
      // x is the calendar time left at the snapshot, in days: 36 hours are 1.5.
      const points = valued.map(({ series, values }) => ({
        series: seriesKey(series),
        symbol: series.product.optionCode,
        name: series.product.name,
        exchange: series.product.exchange,
        x: figure((series.expiry - snapshot.view.at) / DAY_MS),
        value: metric(totalsOf(values, query)),
      }));
      return { data: points, pagination, meta: metaOf(snapshot) };
    }),
    research(TIME_VALUE_PATHS.summary, async ({ query }): Promise<ResearchReply<TimeValueSummary>> => {
      const snapshot = readSnapshot(look, query);
      const valued = await months.all(snapshot, listSeries(snapshot.view));
      // The contracts of all months are pooled before summing, so the filters and counts apply to
      // the market as a whole.
      const totals = totalsOf(
        valued.flatMap(({ values }) => values),
        query,
      );
      return {
        data: {
          variety_count: new Set(valued.map(({ series }) => series.product.code)).size,
          series_count: valued.length,
          coverage: { known_contracts: totals.known, eligible_contracts: totals.eligible },
          metrics: { time_value_cny: Math.round(totals.timeValue) },
          observation_range: { max: zonedTime(Math.max(...valued.map(({ chain }) => chain.time))) },
        },
        meta: metaOf(snapshot),
      };
    }),
    research(TIME_VALUE_PATHS.seriesSummary, (call): ResearchReply<TimeValueMonthSummary> => {
      const { snapshot, series, chain, values } = find(call);
      const totals = totalsOf(values, call.query);
      // The days left run from now, while the sums and valuation_asof stay with the snapshot.
      // Amounts are null if no contract had weight, and the fraction is null if the filters left
      // none.
      return {
        data: {
          freshness: chain.isOpen ? 'realtime' : 'eod',
          expiry_at: zonedTime(series.expiry),
          dte_calendar_now: figure((series.expiry - look().at) / DAY_MS),
          dte_trading_now: tradingDaysLeft(look(), series),
          metrics: {
            decay_24h_pct: share(totals.decayDay, totals.timeValue),
            time_value_cny: yuan(totals, totals.timeValue),
            decay_1h_cny: yuan(totals, totals.decayHour),
            decay_24h_cny: yuan(totals, totals.decayDay),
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
        meta: metaOf(snapshot),
      };
    }),
    research(TIME_VALUE_PATHS.contracts, (call): ResearchPage<TimeValueContract> => {
      const { snapshot, chain, values } = find(call);
      // The month's contracts are listed whole, apart from paging; the cp and scope filters of the
      // summaries do not apply here.
      const rows = values.map((value) => contractRow(chain, value));
      return { ...pageOf(rows, call.query), meta: metaOf(snapshot) };
    }),
    research(TIME_VALUE_PATHS.atmPair, (call): ResearchReply<TimeValuePair> => {
      const { snapshot, values } = find(call);
      // Relies on the values listing the at-the-money call before its put. An id is undefined
      // where there is no such contract.
      const [first, second] = values.filter(({ moneyness }) => moneyness === 'atm');
      return { data: { call_id: first?.quote.code, put_id: second?.quote.code }, meta: metaOf(snapshot) };
    }),
  ];
}
