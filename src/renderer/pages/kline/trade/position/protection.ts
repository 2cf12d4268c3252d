import { isDisplayablePrice, roundPriceToTick } from '@/shared-core/format/prices';

export type ProtectKind = 'take-profit' | 'stop-loss';

export const PROTECT_LABELS: Readonly<Record<ProtectKind, string>> = {
  'take-profit': '止盈',
  'stop-loss': '止损',
};

/** Profits of bought lots lie above the price, and so do losses of sold ones. */
export const isChartPositionProtectUpward = (kind: ProtectKind, netPosition: number): boolean =>
  (kind === 'take-profit') === netPosition > 0;

/** Keeps a price on its side of the position, a step away from it at least; below the lowest price there is none. */
export function clampChartPositionProtectPrice(
  kind: ProtectKind,
  netPosition: number,
  basePrice: number,
  price: number,
  priceStep: number,
): number | undefined {
  const nearest = (steps: number) => roundPriceToTick(basePrice + steps * priceStep, priceStep);
  if (isChartPositionProtectUpward(kind, netPosition)) return Math.max(price, nearest(1));
  const kept = Math.min(price, nearest(-1));
  return isDisplayablePrice(kept) ? kept : undefined;
}

/** 多单止盈 */
export const getChartPositionProtectTitle = (kind: ProtectKind, isLong: boolean): string =>
  `${isLong ? '多单' : '空单'}${PROTECT_LABELS[kind]}`;
