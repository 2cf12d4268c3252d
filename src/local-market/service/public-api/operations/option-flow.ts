/*
 * Answers which option trades stand out: the recent ones, those of a chosen span, a summary of the
 * trading day, and a ranking of options by turnover. Alerts and past trades go through the same
 * record builder and the question's paging, so they look alike. The summary isn't paged: it first
 * finds the trading day and its bounds, then adds up the premiums on each side, overall and by
 * product.
 */
import { formatTime, HOUR_MS, SECOND_MS } from '@/shared-core/clock';
import type { NotableTrade } from '../../../market/events/notable-trades';
import { sumOf } from '../../figures';
import { flowRecord, recentTrades, tradesBetween } from '../../flow/alerts';
import { rankOptions } from '../../flow/ranking';
import type { MarketView } from '../../market-view';
import { symbolOf, tickerOf } from '../../names';
import { dateText } from '../../times';
import type { FieldName } from '../fields';
import type { Operation } from '../operation';

const LONGEST_SPAN_MS = 24 * HOUR_MS;

const RULES = [
  { rule_id: 'r001_single_trade', name: '单笔大单', description: '一笔成交的权利金显著高于该合约平常水平。' },
  { rule_id: 'r002_1m_pct_move', name: '一分钟急动', description: '权利金在一分钟内大幅变动。' },
  {
    rule_id: 'r003_repeated_aggressive_burst',
    name: '连续主动成交',
    description: '短时间内同方向主动成交反复出现。',
  },
];

const tradeFields = [
  'time',
  'symbol',
  'contract_code',
  'rule_id',
  'side',
  'price',
  'pct_change',
  'window_volume',
  'window_premium',
  'oi',
] as const satisfies readonly FieldName[];

/**
 * Time, contract and open interest are taken from the trade itself, the other figures from the
 * shared flow record.
 */
function tradeRecord(trade: NotableTrade) {
  const { contract_code, rule_id, side, price, pct_change, window_volume, window_premium } =
    flowRecord(trade);
  return {
    time: formatTime(trade.time),
    symbol: tickerOf(trade),
    contract_code,
    rule_id,
    side,
    price,
    pct_change,
    window_volume,
    window_premium,
    oi: trade.openInterest,
  };
}

/** The trades of the trading day in which the market stands; while it is closed, of the last one. */
function tradesOfDay(view: MarketView) {
  const { market, at } = view;
  // The furthest moment at which any product stands, less a millisecond, so that the trading day
  // is looked up just before that moment and not on the boundary itself.
  const latest = Math.max(...market.products.map((product) => market.momentAt(at, product).time)) - 1;
  const days = market.products
    .filter(({ option, isOverseas }) => option && !isOverseas)
    .map((product) => ({ product, day: market.tradingDayAt(latest, product) }));
  // Products can stand in different trading days, and the latest one counts. Sorting as text finds
  // it as long as the codes have a fixed width with the year first.
  const day =
    days
      .map((entry) => entry.day)
      .sort()
      .at(-1) ?? '';
  // Openings of that day's first segments. A product without sessions on the day adds nothing.
  const starts = days.flatMap(({ product }) => market.sessionsOn(day, product)?.segments[0]?.start ?? []);
  // The span begins at the earliest opening. Having `at` among the values keeps the start from
  // lying after the present, and from being Infinity when there are no openings. The end reaches a
  // second past `latest`, but not past the present.
  const trades = tradesBetween(view, { from: Math.min(at, ...starts), to: Math.min(at, latest + SECOND_MS) });
  return { day, trades };
}

/** Which options are traded out of the ordinary, and by whose pressure. */
export const flowOperations: readonly Operation[] = [
  {
    id: 'get_flow_alerts',
    path: 'flow/alerts',
    summary: '实时资金流异动告警',
    takes: ['page', 'page_size'],
    data: ['total', 'items'],
    rows: { items: tradeFields },
    answer: (question) => question.page(recentTrades(question.view).map(tradeRecord)),
  },
  {
    id: 'get_flow_ranking',
    path: 'flow/ranking',
    summary: '期权成交额排名',
    takes: ['page', 'page_size'],
    data: ['total', 'items'],
    rows: {
      items: [
        'symbol',
        'contract_code',
        'full_name',
        'product_und',
        'exp',
        'last',
        'volume',
        'volume_value',
        'oi',
      ],
    },
    answer(question) {
      const sortConfig = [{ id: 'volume_value', desc: true }];
      // Ranked by turnover, largest first, before the page is cut, so page 2 goes on where page 1
      // ends. Symbols are then looked up only for the rows of that page.
      const { total, items } = question.page(
        rankOptions(question.view, { conditions: [], keywords: '', sortConfig }),
      );
      return {
        total,
        items: items.map((row) => ({
          symbol: symbolOf(question.view, row.instrument),
          contract_code: row.contract_code,
          full_name: row.full_name,
          product_und: row.product_und,
          exp: row.exp,
          last: row.last_trade_price,
          volume: row.volume,
          volume_value: row.volume_value,
          oi: row.oi,
        })),
      };
    },
  },
  {
    id: 'get_flow_summary',
    path: 'flow/summary',
    summary: '当日异动摘要',
    data: ['trading_day', 'alerts', 'ask_premium', 'bid_premium', 'by_product'],
    rows: { by_product: ['product_und', 'product_alias', 'alerts', 'ask_premium', 'bid_premium'] },
    answer({ view }) {
      const { day, trades } = tradesOfDay(view);
      // Serves for the whole day and for each product, so the rows add up to the totals. An ask
      // trade of 300 and bid trades of 100 and 50 give 3 alerts, 300 and 150. A trade on neither
      // side counts as an alert but adds no premium.
      const totals = (of: readonly NotableTrade[]) => ({
        alerts: of.length,
        ask_premium: sumOf(of, ({ side, premium }) => (side === 'ask' ? premium : 0)),
        bid_premium: sumOf(of, ({ side, premium }) => (side === 'bid' ? premium : 0)),
      });
      // Products are told apart by object identity, here and in the filter below, so only products
      // with trades that day get a row.
      const products = new Set(trades.map(({ series }) => series.product));
      const rows = [...products].map((product) => ({
        product_und: product.code,
        product_alias: product.name,
        ...totals(trades.filter(({ series }) => series.product === product)),
      }));
      // Rows are ordered by both premiums together, largest first: 300 and 150 come before 400 and
      // 0.
      return {
        trading_day: dateText(day),
        ...totals(trades),
        by_product: rows.sort((a, b) => b.ask_premium + b.bid_premium - a.ask_premium - a.bid_premium),
      };
    },
  },
  {
    id: 'get_flow_trades',
    path: 'flow/trades',
    summary: '历史异动成交流水',
    takes: ['from', 'to', 'page', 'page_size'],
    data: ['total', 'items'],
    rows: { items: tradeFields },
    // Without times this covers the last hour. A longer span is cut at its start to 24 hours:
    // asked from three days ago until noon, it begins at noon the day before. The order is turned
    // round before paging, so page 1 starts with the trade that `tradesBetween` gives last.
    answer: (question) =>
      question.page(
        tradesBetween(question.view, question.span(HOUR_MS, LONGEST_SPAN_MS)).reverse().map(tradeRecord),
      ),
  },
  {
    id: 'get_flow_rules',
    path: 'flow/rules',
    summary: '异动规则说明',
    data: ['items'],
    rows: { items: ['rule_id', 'name', 'description'] },
    answer: () => ({ items: RULES }),
  },
];
