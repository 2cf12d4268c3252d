import type { FlowAlertRecord, FlowLiveRecord, FlowRule } from '@/http/flow/flow-contract';
import { formatTime, MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import { formatNumber } from '@/shared-core/format/numbers';
import type { NotableTrade, TradeRule } from '../../market/events/notable-trades';
import type { TimeSpan } from '../../market/history/price-history';
import { listDomestic, type MarketView } from '../market-view';
import { optionSymbolId } from '../names';

const RULES: Readonly<Record<TradeRule, FlowRule>> = {
  single_trade: 'r001_single_trade',
  minute_move: 'r002_1m_pct_move',
  repeated_burst: 'r003_repeated_aggressive_burst',
};

/** The trades that stood out while their exchange was open, in order of time. */
export function tradesBetween({ market }: MarketView, span: TimeSpan): NotableTrade[] {
  return market
    .notableTrades(span)
    .filter(({ time, series }) => market.momentAt(time, series.product).isOpen);
}

/** An alert as it arrives live. */
export function flowRecord(trade: NotableTrade): FlowLiveRecord {
  const { series, right, strike, rule, side } = trade;
  return {
    exch_time: formatTime(trade.time, 'MM-DD HH:mm:ss'),
    instr: [optionSymbolId(series.product), series.exp, right, strike].join(':'),
    exp_date: series.expDate,
    contract_code: trade.code,
    rule_id: RULES[rule],
    fill_type: side === 'ask' ? 'ascending_fill' : 'descending_fill',
    pct_change: Number(formatNumber(100 * trade.move, 2)),
    side,
    window_volume: trade.lots,
    window_premium: trade.premium,
    price: trade.price,
    ctn: `${formatNumber(100 * trade.change, 2)}%`,
    open_interest: trade.openInterest,
  };
}

/** The same alert as the list of recent ones has it. */
function alertRecord(trade: NotableTrade): FlowAlertRecord {
  const { exch_time, instr, ...rest } = flowRecord(trade);
  return { time: exch_time, instrument: instr, ...rest };
}

const LIST_LENGTH = 300;
const STEP_MS = 10 * MINUTE_MS;
/** A quiet market has no alerts to look for beyond these. */
const MOST_STEPS = 60;

/** The latest trades that stood out, the newest first; while the market is closed, those before its close. */
export function recentTrades(view: MarketView): NotableTrade[] {
  const { market, at } = view;
  const products = listDomestic(view);
  const trades: NotableTrade[] = [];
  let to = at + SECOND_MS;
  for (let step = 0; step < MOST_STEPS && trades.length < LIST_LENGTH; step++) {
    // Nights and holidays are skipped.
    const last = Math.max(...products.map((product) => market.momentAt(to - 1, product).time));
    to = Math.min(to, last + SECOND_MS);
    trades.push(...tradesBetween(view, { from: to - STEP_MS, to: Math.min(to, at) }).reverse());
    to -= STEP_MS;
  }
  return trades.slice(0, LIST_LENGTH);
}

export const recentAlerts = (view: MarketView) => recentTrades(view).map(alertRecord);
