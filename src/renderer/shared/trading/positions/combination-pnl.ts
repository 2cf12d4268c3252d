import { isTradableSpreadQuotePrice } from '@/shared-core/format/prices';

type Figure = number | null | undefined;

/** How much of each leg one contract stands for; 0 when the legs differ or say nothing. */
export function sharedLegVolumeMultiple(
  fromDetail: Figure,
  leg1VolumeMultiple: Figure,
  leg2VolumeMultiple: Figure,
): number {
  if (fromDetail && fromDetail > 0) return fromDetail;
  const multiple = leg1VolumeMultiple ?? 0;
  return multiple > 0 && multiple === leg2VolumeMultiple ? multiple : 0;
}

export function combinationFloatingPnl(
  direction: string,
  last: Figure,
  openPrice: Figure,
  position: number,
  legVolumeMultiple: number,
): number | null {
  if (!isTradableSpreadQuotePrice(last) || !isTradableSpreadQuotePrice(openPrice)) return null;
  if (!(position > 0 && legVolumeMultiple > 0)) return null;
  const gain = direction.toUpperCase() === 'SHORT' ? openPrice - last : last - openPrice;
  const profit = gain * position * legVolumeMultiple;
  return Number.isFinite(profit) ? profit : null;
}

/** The price to value a position at, never a 0 that stands for none. */
export function combinationPositionLast(displayLast: Figure): number | null {
  return isTradableSpreadQuotePrice(displayLast) ? displayLast : null;
}
