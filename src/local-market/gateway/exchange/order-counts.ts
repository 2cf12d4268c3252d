import {
  type InfoRateIndicator,
  isThresholdReached,
  type ThresholdEntry,
} from '@/ctp-trading/records/info-rate';

/** How often an account has ordered, cancelled and traded in a contract today. */
export interface OrderCounts {
  readonly orders: number;
  readonly cancels: number;
  readonly trades: number;
}

export const NO_ORDERS: OrderCounts = { orders: 0, cancels: 0, trades: 0 };

/** A limit that the client wants to be warned of. */
export interface OrderThreshold extends ThresholdEntry {
  readonly contractId: string;
  readonly indicator: InfoRateIndicator;
}

/** What the exchanges judge an account by. Every order and every cancel is a message to them. */
export function indicatorsOf(counts: OrderCounts = NO_ORDERS): Record<InfoRateIndicator, number> {
  const { orders, cancels, trades } = counts;
  const messages = orders + cancels;
  return {
    order_count: orders,
    cancel_count: cancels,
    info_count: messages,
    otr: trades === 0 ? Number(messages > 0) : Math.max(messages / trades - 1, 0),
    cancel_order_ratio: orders === 0 ? 0 : cancels / orders,
  };
}

export interface ThresholdCheck extends OrderThreshold {
  readonly current: number;
  readonly predicted: number;
  readonly isReached: boolean;
}

/** What one more order would make of the limits set for a contract. */
export function checkNextOrder(
  thresholds: readonly OrderThreshold[],
  contractId: string,
  counts: OrderCounts = NO_ORDERS,
): ThresholdCheck[] {
  const current = indicatorsOf(counts);
  const next = indicatorsOf({ ...counts, orders: counts.orders + 1 });
  return thresholds
    .filter((threshold) => threshold.contractId === contractId)
    .map((threshold) => {
      const predicted = next[threshold.indicator];
      const isReached = isThresholdReached(predicted, threshold);
      return { ...threshold, current: current[threshold.indicator], predicted, isReached };
    });
}
