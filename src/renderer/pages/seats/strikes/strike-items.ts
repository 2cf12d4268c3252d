import type { Position } from '@/ctp-trading/records/position';
import { type OptionRight, parseInstrumentId } from '@/shared-core/instruments/instrument-id';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { resolveProfileSelectionFromInstrument } from '../../../shared/trading/positions/linked-products';

/** The lots of one position: below zero for a short one. */
export interface StrikePositionFutureItem {
  readonly expiration: string;
  readonly quantity: number;
}

export interface StrikePositionItem extends StrikePositionFutureItem {
  readonly right: OptionRight;
  readonly strike: number;
}

interface Items {
  readonly options: readonly StrikePositionItem[];
  readonly futures: readonly StrikePositionFutureItem[];
}

/** What the account holds of one product. */
export function buildStrikePositionItems(
  activeProductUnd: string,
  positions: readonly Position[],
  profiles: readonly ProductProfile[],
): Items {
  const options: StrikePositionItem[] = [];
  const futures: StrikePositionFutureItem[] = [];
  for (const { instrumentId, position, posDirection } of positions) {
    if (position <= 0) continue;
    const selection = resolveProfileSelectionFromInstrument(instrumentId, profiles);
    if (selection.status !== 'resolved' || selection.profile.productUnd !== activeProductUnd) continue;
    const { expiration } = selection;
    const quantity = posDirection === 'SHORT' ? -position : position;
    const id = parseInstrumentId(instrumentId);
    if (id.kind === 'future') futures.push({ expiration, quantity });
    else if (id.kind === 'option') {
      options.push({ expiration, quantity, right: id.right, strike: Number(id.strike) });
    }
  }
  return { options, futures };
}
