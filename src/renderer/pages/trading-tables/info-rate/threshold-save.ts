import type { InfoRateIndicator, ThresholdRule } from '@/ctp-trading/records/info-rate';
import type { SaveThresholdsInput } from '@/ctp-trading/requests/thresholds';
import { getExchangeFromInstrument } from '@/ctp-trading/state/instrument-lookups';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { findProductId } from '@/shared-core/instruments/catalogue-index';
import {
  buildDraftRowsFromRules,
  buildProductThresholdConfigFromDraft,
  readDraftRow,
  type ThresholdDraftRow,
} from './threshold-draft';
import { keyOf, UI_INDICATORS } from './threshold-rules';

type Desk = Pick<TradingState, 'positions' | 'orders' | 'instruments'>;
/** What the gateway watches, and what the account's template says. */
export type Limits = Pick<TradingState, 'thresholdRules' | 'productThresholdConfig'>;
type Watched = Limits & Pick<TradingState, 'instrumentThresholdCache'>;

const rowKey = (row: ThresholdDraftRow) => keyOf(row.exchangeId, row.productId, row.indicator);

/** The product's instruments that are held, or that have a working order. */
export function activeInstruments(
  exchangeId: string,
  productId: string,
  { positions, orders, instruments }: Desk,
): ReadonlySet<string> {
  const isOfProduct = (record: { instrumentId: string; exchangeId: string }) => {
    const { instrumentId } = record;
    const recordExchangeId = record.exchangeId || getExchangeFromInstrument(instrumentId, instruments);
    const isOnExchange = !exchangeId || recordExchangeId === exchangeId;
    return isOnExchange && findProductId(instrumentId, instruments) === productId;
  };
  const held = Object.values(positions).filter(({ position }) => position > 0);
  const working = orders.filter(({ status }) => isWorkingOrderStatus(status));
  return new Set([...held, ...working].filter(isOfProduct).map(({ instrumentId }) => instrumentId));
}

type WatchedRule = Pick<ThresholdRule, 'instrumentId' | 'exchangeId' | 'productId' | 'indicator'>;

/** What the gateway watches: the rules that it has told, and those set for single orders since. */
function findWatchedRules(state: Desk & Watched): WatchedRule[] {
  const { thresholdRules, instrumentThresholdCache, instruments } = state;
  const set = Object.entries(instrumentThresholdCache).flatMap(([instrumentId, entries]) => {
    const exchangeId = getExchangeFromInstrument(instrumentId, instruments);
    const productId = findProductId(instrumentId, instruments);
    const indicators = Object.keys(entries) as InfoRateIndicator[];
    return indicators.map((indicator) => ({ instrumentId, exchangeId, productId, indicator }));
  });
  return [...thresholdRules.filter(({ enabled }) => enabled), ...set];
}

export interface ThresholdSave {
  readonly input: SaveThresholdsInput;
  /** The rules that watch nothing yet: no instrument of their product is active. */
  readonly templateOnlyKeys: readonly string[];
}

/**
 * The gateway watches instruments, the user thinks in products: every rule goes to the instruments that are active
 * now, and all others of the account are taken away. The template brings the rules back to those that come later.
 * Rules that arrived after the rows were made, for products that the user has not seen there, are left alone.
 */
export function buildThresholdSaveInput(
  rows: readonly ThresholdDraftRow[],
  shown: Limits,
  state: Desk & Watched,
): ThresholdSave {
  const set: SaveThresholdsInput['set'][number][] = [];
  const templateOnlyKeys: string[] = [];
  for (const row of rows) {
    const rule = readDraftRow(row);
    if (!rule) continue;
    const { exchangeId, productId, indicator, op, threshold } = rule;
    const active = activeInstruments(exchangeId, productId, state);
    if (active.size === 0) templateOnlyKeys.push([exchangeId, productId, indicator].join('/'));
    for (const instrumentId of active) set.push({ instrumentId, indicator, op, threshold });
  }
  const refOf = (rule: { instrumentId: string; indicator: string }) =>
    `${rule.instrumentId}|${rule.indicator}`;
  const covered = new Set(set.map(refOf));
  const ruleKey = (rule: WatchedRule) => keyOf(rule.exchangeId, rule.productId, rule.indicator);
  const seen = new Set([
    ...shown.thresholdRules.map(ruleKey),
    ...[...buildDraftRowsFromRules([], shown.productThresholdConfig), ...rows].map(rowKey),
  ]);
  const remove = findWatchedRules(state).flatMap((rule) => {
    if (!UI_INDICATORS.has(rule.indicator) || !seen.has(ruleKey(rule)) || covered.has(refOf(rule))) return [];
    covered.add(refOf(rule));
    return { instrumentId: rule.instrumentId, indicator: rule.indicator };
  });
  const late = buildDraftRowsFromRules([], state.productThresholdConfig).filter(
    (row) => !seen.has(rowKey(row)),
  );
  const templateConfig = buildProductThresholdConfigFromDraft([...late, ...rows]);
  return { input: { set, remove, templateConfig }, templateOnlyKeys };
}
