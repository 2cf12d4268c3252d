/** The exchanges charge and warn by how often an account orders and cancels; these are its counts. */
export interface InfoRateStats {
  readonly instrumentId: string;
  readonly orderCount: number;
  readonly cancelCount: number;
  readonly tradeCount: number;
  readonly infoCount: number;
  /** Order-to-trade ratio. */
  readonly otr: number;
  readonly cancelOrderRatio: number;
}

/** Each indicator that a threshold may watch, with the count it stands for. */
export const INFO_RATE_INDICATORS = {
  order_count: 'orderCount',
  cancel_count: 'cancelCount',
  info_count: 'infoCount',
  otr: 'otr',
  cancel_order_ratio: 'cancelOrderRatio',
} as const satisfies Record<string, keyof InfoRateStats>;

export type InfoRateIndicator = keyof typeof INFO_RATE_INDICATORS;

export const THRESHOLD_OPERATORS = ['>', '>=', '<', '<='] as const;

export type ThresholdOperator = (typeof THRESHOLD_OPERATORS)[number];

export interface ThresholdEntry {
  readonly op: ThresholdOperator;
  readonly threshold: number;
}

export type IndicatorThresholds = Readonly<Partial<Record<InfoRateIndicator, ThresholdEntry>>>;

/** By instrument id. */
export type InstrumentThresholdCache = Readonly<Record<string, IndicatorThresholds>>;

/** By exchange id, then by product id. */
export type ProductThresholdConfig = Readonly<Record<string, Readonly<Record<string, IndicatorThresholds>>>>;

export interface ThresholdRule extends ThresholdEntry {
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly productId: string;
  readonly indicator: InfoRateIndicator;
  readonly enabled: boolean;
}

export function withInstrumentThreshold(
  cache: InstrumentThresholdCache,
  instrumentId: string,
  indicator: InfoRateIndicator,
  entry: ThresholdEntry,
): InstrumentThresholdCache {
  return { ...cache, [instrumentId]: { ...cache[instrumentId], [indicator]: entry } };
}

export function withoutInstrumentThreshold(
  cache: InstrumentThresholdCache,
  instrumentId: string,
  indicator: InfoRateIndicator,
): InstrumentThresholdCache {
  const { [instrumentId]: thresholds, ...others } = cache;
  const { [indicator]: _removed, ...remaining } = thresholds ?? {};
  return Object.keys(remaining).length > 0 ? { ...others, [instrumentId]: remaining } : others;
}

/** The saved template over what the gateway reports: it wins indicator by indicator. */
export function mergeProductThresholdConfig(
  backend: ProductThresholdConfig,
  persisted: ProductThresholdConfig,
): ProductThresholdConfig {
  const merged: Record<string, Record<string, IndicatorThresholds>> = {};
  for (const config of [backend, persisted]) {
    for (const [exchangeId, products] of Object.entries(config)) {
      merged[exchangeId] ??= {};
      const known = merged[exchangeId];
      for (const [productId, thresholds] of Object.entries(products)) {
        known[productId] = { ...known[productId], ...thresholds };
      }
    }
  }
  return merged;
}

/** What the gateway's rules say per product: a later rule wins over an earlier one. */
export function buildProductThresholdConfig(rules: readonly ThresholdRule[]): ProductThresholdConfig {
  const config: Record<string, Record<string, IndicatorThresholds>> = {};
  for (const { enabled, exchangeId, productId, indicator, op, threshold } of rules) {
    if (!enabled || !exchangeId || !productId) continue;
    config[exchangeId] ??= {};
    const products = config[exchangeId];
    products[productId] = { ...products[productId], [indicator]: { op, threshold } };
  }
  return config;
}

/** The thresholds that the gateway watches: those that are switched on. */
export function buildInstrumentThresholdCache(rules: readonly ThresholdRule[]): InstrumentThresholdCache {
  const cache: Record<string, IndicatorThresholds> = {};
  for (const { enabled, instrumentId, indicator, op, threshold } of rules) {
    if (enabled) cache[instrumentId] = { ...cache[instrumentId], [indicator]: { op, threshold } };
  }
  return cache;
}

export function isThresholdReached(value: number, { op, threshold }: ThresholdEntry): boolean {
  switch (op) {
    case '>':
      return value > threshold;
    case '>=':
      return value >= threshold;
    case '<':
      return value < threshold;
    case '<=':
      return value <= threshold;
    default:
      return false;
  }
}

/** What one more cancel would make of an indicator, and the new order that may follow it. */
export function predictedCancelValue(
  indicator: InfoRateIndicator,
  stats: InfoRateStats,
  newOrders = 0,
): number {
  const cancels = stats.cancelCount + 1;
  const orders = stats.orderCount + newOrders;
  const messages = stats.infoCount + 1 + newOrders;
  switch (indicator) {
    case 'order_count':
      return orders;
    case 'cancel_count':
      return cancels;
    case 'info_count':
      return messages;
    case 'otr':
      return stats.tradeCount === 0 ? Number(messages > 0) : Math.max(messages / stats.tradeCount - 1, 0);
    case 'cancel_order_ratio':
      return orders === 0 ? 0 : cancels / orders;
  }
}
