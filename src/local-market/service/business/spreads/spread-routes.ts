import type { ResearchPage } from '@/http/client/business-contract';
import {
  type CalendarSpreadSummary,
  type IntercommoditySpreadSummary,
  type MissingSpreadQuote,
  SPREAD_DETAIL_PATHS,
  SPREAD_DETAILS,
  SPREAD_PATHS,
  type SpreadMeta,
  type SpreadProductRow,
  type SpreadQuote,
  type SpreadReference,
  type SpreadSummary,
} from '@/http/spreads/spreads-contract';
import { MINUTE_MS } from '@/shared-core/clock';
import { ServiceFailure } from '../../failure';
import { type Look, listDomestic, type MarketView } from '../../market-view';
import { dateText, zonedTime } from '../../times';
import { type BusinessCall, type BusinessRoute, research } from '../business-api';
import { pageOf, readSnapshot } from '../snapshot';
import { finishedDays } from '../trading-days';
import { bandsOf, type Detail, minutesOf, recentChange, seasonsOf } from './spread-details';
import {
  calendarFamilies,
  contractsOf,
  pairFamilies,
  productPairs,
  type SpreadFamily,
} from './spread-families';
import { positionOf, RECENT_YEARS, yearsOf } from './spread-history';
import { contractRecords, currentSpread, quoteRecord, type SpreadRoles } from './spread-quote';
import {
  calendarRow,
  deliveryMonth,
  familyRecord,
  pairRecord,
  pairRow,
  productRecord,
  standingOf,
} from './spread-rows';

function metaOf(id: string, view: MarketView): SpreadMeta {
  const { market, at } = view;
  const moments = listDomestic(view).map((product) => ({ product, ...market.momentAt(at, product) }));
  // At night some products trade for longer than others.
  const isOpen = moments.some((moment) => moment.isOpen);
  const { time, product } = moments.reduce((latest, next) => (next.time > latest.time ? next : latest));
  const [through = ''] = finishedDays(view, product, 1);
  return {
    snapshot_id: id,
    snapshot_date: dateText(market.tradingDayAt(at, product)),
    observation_at: zonedTime(time),
    history_through: dateText(through),
    is_live: isOpen,
    live: {
      status: isOpen ? 'live' : 'closed',
      source_received_at: zonedTime(time),
      lag_seconds: 0,
      minute_through: zonedTime(Math.floor(time / MINUTE_MS) * MINUTE_MS),
      published_at: zonedTime(at),
      synced_at: zonedTime(at),
      message: '',
    },
  };
}

type Description =
  Omit<CalendarSpreadSummary, keyof SpreadSummary> | Omit<IntercommoditySpreadSummary, keyof SpreadSummary>;

/** What two futures cost against one another, now and at the same time of other years. */
export function spreadRoutes(look: Look): BusinessRoute[] {
  /** Only what a page shows is worked out. */
  const list = <T, Row>(
    path: string,
    itemsOf: (view: MarketView, call: BusinessCall) => readonly T[],
    toRow: (view: MarketView, item: T) => Row,
  ) =>
    research(path, (call): ResearchPage<Row, SpreadMeta> => {
      const { id, view } = readSnapshot(look, call.query);
      const { data, pagination } = pageOf(itemsOf(view, call), call.query);
      return { data: data.map((item) => toRow(view, item)), pagination, meta: metaOf(id, view) };
    });

  /** The record of a spread in one year, and the lists below it. */
  const details = <F extends SpreadFamily>(
    path: string,
    roles: SpreadRoles,
    familiesOf: (view: MarketView) => F[],
    describe: (detail: Detail, family: F) => Description,
  ): BusinessRoute[] => {
    const at = (below: string, read: (detail: Detail, family: F) => unknown) =>
      research(path + below, ({ params, query }) => {
        const { id, view } = readSnapshot(look, query);
        const [familyId, year] = (params.family ?? '').split('@');
        const family = familiesOf(view).find((candidate) => candidate.id === familyId);
        const detail = family && { view, family, year: Number(year), query };
        if (!detail || !contractsOf(view.market, family, detail.year))
          throw new ServiceFailure(404, '没有该价差');
        const data = read(detail, family);
        return { ...(Array.isArray(data) ? pageOf(data, query) : { data }), meta: metaOf(id, view) };
      });
    return [
      at('', (detail, family): SpreadSummary & Description => {
        const { view, year } = detail;
        const { state } = standingOf(view, family, year);
        const change = {
          change_5: recentChange(detail),
          missing_sample_days: 0,
          sample_is_snapshot_date: true,
        };
        return { selected_year: year, state, ...change, ...describe(detail, family) };
      }),
      at(SPREAD_DETAILS.quote, ({ view, family, year }): SpreadQuote | MissingSpreadQuote => {
        const now = currentSpread(view, family, year);
        return now ? quoteRecord(now) : { spread: null, quote_status: 'missing' };
      }),
      at(SPREAD_DETAILS.position, ({ view, family, year, query }): SpreadReference => {
        const now = currentSpread(view, family, year);
        const years = query.get('window') === '5y' ? RECENT_YEARS : undefined;
        return now ? positionOf(view, family, year, now, years) : { percentile: null, n_years: 0, n_days: 0 };
      }),
      at(SPREAD_DETAILS.bands, bandsOf),
      at(SPREAD_DETAILS.seasons, seasonsOf),
      at(SPREAD_DETAILS.minutes, minutesOf),
      at(SPREAD_DETAILS.contracts, ({ view, family, year }) => {
        const now = currentSpread(view, family, year);
        return now ? contractRecords(now, roles) : [];
      }),
    ];
  };

  const allCalendarFamilies = (view: MarketView) => listDomestic(view).flatMap(calendarFamilies);
  const allPairFamilies = ({ market }: MarketView) => productPairs(market).flatMap(pairFamilies);
  return [
    list(SPREAD_PATHS.products, listDomestic, (_view, product): SpreadProductRow => {
      const tier_counts: SpreadProductRow['tier_counts'] = {};
      for (const { tier } of calendarFamilies(product)) tier_counts[tier] = (tier_counts[tier] ?? 0) + 1;
      return { id: product.code, ...productRecord(product), tier_counts };
    }),
    list(
      SPREAD_PATHS.calendarSpreads,
      (view, { query }) => {
        const [product, isCore] = [query.get('product_id'), query.get('core_only') === 'true'];
        return allCalendarFamilies(view)
          .filter(({ first }) => !product || first.product.code === product)
          .filter(({ tier }) => !isCore || tier === 'default_candidate');
      },
      calendarRow,
    ),
    list(
      SPREAD_PATHS.calendarYears,
      (view, { params }) => {
        const family = allCalendarFamilies(view).find(({ id }) => id === params.family);
        if (!family) throw new ServiceFailure(404, '没有该价差');
        return yearsOf(view, family);
      },
      (_view, year) => ({ year }),
    ),
    list(
      SPREAD_PATHS.pairs,
      ({ market }) => productPairs(market),
      (_view, pair) => pairRecord(pair),
    ),
    list(
      SPREAD_PATHS.pairSpreads,
      (view, { query }) => {
        const wanted = query.get('pair_id');
        return allPairFamilies(view).filter(({ pair }) => !wanted || pair.id === wanted);
      },
      pairRow,
    ),
    ...details(SPREAD_DETAIL_PATHS.calendar, ['near', 'far'], allCalendarFamilies, (_detail, family) => ({
      family: familyRecord(family),
    })),
    ...details(SPREAD_DETAIL_PATHS.intercommodity, ['a', 'b'], allPairFamilies, ({ year }, family) => ({
      family: { id: family.id, label: family.label },
      pair: pairRecord(family.pair),
      actual_delivery_month: deliveryMonth(family, year),
    })),
  ];
}
