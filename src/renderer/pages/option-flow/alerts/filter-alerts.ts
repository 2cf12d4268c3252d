import type { ProductProfile } from '@/shared-core/products/product-profile';
import { type OptionFlowItem, parseOptionFlowInstrument } from './option-flow-item';

export type SingleTradeMetric = 'volume' | 'premium';

export interface OptionFlowFilterSettings {
  /** What narrows the products: exchanges, or the products themselves. */
  filterMode: 'exchange' | 'symbol';
  /** None chosen stands for all. */
  selectedExchanges: string[];
  showSingleTrade: boolean;
  showPctMove: boolean;
  showRepeatedBurst: boolean;
  singleTradeMetric?: SingleTradeMetric;
  /** Lots. */
  minVolume?: number;
  /** Yuan, as the premiums below. */
  minSinglePremium?: number;
  /** Percent. */
  minPctMove: number;
  minPctMovePremium?: number;
  minBurstPremium?: number;
  showCall: boolean;
  showPut: boolean;
  _schemaVersion: number;
}

export const OPTION_FLOW_FILTER_SETTINGS_SCHEMA_VERSION = 1;

const DEFAULT_SINGLE_TRADE_METRIC: SingleTradeMetric = 'volume';
const DEFAULT_MIN_VOLUME = 50;
const DEFAULT_MIN_SINGLE_PREMIUM = 100_000;
const DEFAULT_MIN_PCT_MOVE = 3;
const DEFAULT_MIN_PCT_MOVE_PREMIUM = 10_000;
const DEFAULT_MIN_BURST_PREMIUM = 30_000;

/** Below these the list would be all noise. */
export const MIN_VOLUME = 1;
export const MIN_SINGLE_PREMIUM = 10_000;
export const MIN_PCT_MOVE = 1;
export const MIN_PCT_MOVE_PREMIUM = 1_000;
export const MIN_BURST_PREMIUM = 10_000;

export const DEFAULT_THRESHOLDS = {
  singleTradeMetric: DEFAULT_SINGLE_TRADE_METRIC,
  minVolume: DEFAULT_MIN_VOLUME,
  minSinglePremium: DEFAULT_MIN_SINGLE_PREMIUM,
  minPctMove: DEFAULT_MIN_PCT_MOVE,
  minPctMovePremium: DEFAULT_MIN_PCT_MOVE_PREMIUM,
  minBurstPremium: DEFAULT_MIN_BURST_PREMIUM,
} satisfies Partial<OptionFlowFilterSettings>;

export const DEFAULT_OPTION_FLOW_FILTER_SETTINGS: OptionFlowFilterSettings = {
  filterMode: 'exchange',
  selectedExchanges: [],
  showSingleTrade: true,
  showPctMove: true,
  showRepeatedBurst: true,
  ...DEFAULT_THRESHOLDS,
  showCall: true,
  showPut: true,
  _schemaVersion: OPTION_FLOW_FILTER_SETTINGS_SCHEMA_VERSION,
};

const percentOf = (change: number | string | undefined) =>
  Math.abs(Number.parseFloat(String(change ?? 0).replace('%', '')));

function passesRule(item: OptionFlowItem, settings: OptionFlowFilterSettings): boolean {
  const { window_volume: volume = 0, window_premium: premium = 0 } = item;
  const { showSingleTrade, showPctMove, showRepeatedBurst } = settings;
  switch (item.rule_id) {
    case 'r001_single_trade':
      if (!showSingleTrade) return false;
      return settings.singleTradeMetric === 'premium'
        ? premium >= (settings.minSinglePremium ?? 0)
        : volume >= (settings.minVolume ?? 0);
    case 'r002_1m_pct_move':
      // A change that is no number is below nothing.
      if (!showPctMove || percentOf(item.pct_change) < settings.minPctMove) return false;
      return premium >= (settings.minPctMovePremium ?? 0);
    case 'r003_repeated_aggressive_burst':
      return showRepeatedBurst && premium >= (settings.minBurstPremium ?? 0);
    default:
      return showSingleTrade && showPctMove && showRepeatedBurst;
  }
}

/** The alerts that the user wants to see. The products matter only outside of the exchange mode. */
export function filterOptionFlowItems(
  items: readonly OptionFlowItem[],
  settings: OptionFlowFilterSettings,
  profiles: readonly Pick<ProductProfile, 'symbolId'>[] = [],
): OptionFlowItem[] {
  const { filterMode, selectedExchanges, showCall, showPut } = settings;
  const byExchange = filterMode === 'exchange';
  const wanted = new Set(
    byExchange ? selectedExchanges : profiles.map(({ symbolId }) => symbolId).filter(Boolean),
  );
  return items.filter((item) => {
    const option = parseOptionFlowInstrument(item.instrument);
    const product = byExchange ? (option?.exchange ?? '') : option?.symbolId;
    if (wanted.size > 0 && !(product !== undefined && wanted.has(product))) return false;
    if (!passesRule(item, settings)) return false;
    if (showCall && showPut) return true;
    return (showCall && option?.right === 'C') || (showPut && option?.right === 'P');
  });
}
