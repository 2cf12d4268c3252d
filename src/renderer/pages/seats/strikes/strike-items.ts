import type { Position } from '@/ctp-trading/records/position';
import { formatYYYYMM } from '@/shared-core/instruments/expiry';
import {
  isShortSeriesOption,
  type OptionRight,
  parseInstrumentId,
} from '@/shared-core/instruments/instrument-id';
import {
  domesticProfiles,
  findProductProfile,
  type ProductProfile,
} from '@/shared-core/products/product-profile';

/** The lots of one position: below zero for a short one. */
export interface StrikePositionFutureItem {
  /** YYYYMM, with "MS" behind it for the short series of that month. */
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
  const traded = domesticProfiles(profiles);
  const options: StrikePositionItem[] = [];
  const futures: StrikePositionFutureItem[] = [];
  for (const { instrumentId, position, posDirection } of positions) {
    if (position <= 0) continue;
    const id = parseInstrumentId(instrumentId);
    if (!id.month || findProductProfile(traded, id.product)?.productUnd !== activeProductUnd) continue;
    // What is held is shown, also in a month that has no options, or none any more.
    const expiration = formatYYYYMM(id.month) + (isShortSeriesOption(instrumentId) ? 'MS' : '');
    const quantity = posDirection === 'SHORT' ? -position : position;
    if (id.kind === 'future') futures.push({ expiration, quantity });
    else if (id.kind === 'option') {
      options.push({ expiration, quantity, right: id.right, strike: Number(id.strike) });
    }
  }
  return { options, futures };
}
