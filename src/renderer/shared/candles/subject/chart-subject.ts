import type { Instrument } from '@/ctp-trading/records/catalog';
import {
  getProductFromInstrument,
  parseInstrumentId,
  parseOptionInstrumentParts,
} from '@/shared-core/instruments/instrument-id';
import { findProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import {
  resolveCtpUnderlyingContractCode,
  resolveProfileSelectionFromInstrument,
} from '../../trading/positions/linked-products';
import { optionSeriesExpiration } from '../settings/series-names';

export interface ChartSubject {
  readonly profile: ProductProfile;
  /** Of the product's options, where it has any. */
  readonly optionProfile: ProductProfile | undefined;
  readonly expiration: string;
  /** The month's futures contract; empty where the trading front has none. */
  readonly underlyingId: string;
  /** The option that the chart can show as well; empty for none. */
  readonly optionId: string;
}

interface SubjectSources {
  /** What the tab's widgets follow, or followed when this one left them; empty for nothing. */
  readonly linkedId: string;
  readonly activeProfile: ProductProfile | undefined;
  readonly activeExpiration: string;
  /** The month that the user chose, when it has ended: no other takes its place by itself. */
  readonly endedExpiration: string;
  readonly futures: readonly ProductProfile[];
  readonly options: readonly ProductProfile[];
  readonly instruments: readonly Instrument[];
}

/**
 * The contracts that a chart is about. An instrument can be handed on without its product: it says itself which
 * one it belongs to, so that a chart never shows one contract's bars and trades another.
 */
export function resolveChartSubject(sources: SubjectSources): ChartSubject | null {
  const { linkedId, activeProfile, activeExpiration, endedExpiration, futures, options, instruments } =
    sources;
  const subject = (profile: ProductProfile, expiration: string, optionId = ''): ChartSubject => {
    const optionProfile = options.find(({ productUnd }) => productUnd === profile.productUnd);
    const underlyingId = resolveCtpUnderlyingContractCode(profile, expiration, instruments);
    return { profile, optionProfile, expiration, underlyingId, optionId };
  };

  if (parseOptionInstrumentParts(linkedId)) {
    const optionProfile = findProductProfile(options, getProductFromInstrument(linkedId));
    const expiration = optionSeriesExpiration(linkedId, optionProfile);
    if (optionProfile && expiration && expiration !== endedExpiration) {
      const future = futures.find(({ productUnd }) => productUnd === optionProfile.productUnd);
      return subject(future ?? optionProfile, expiration, linkedId);
    }
  } else if (parseInstrumentId(linkedId).kind === 'future') {
    const found = resolveProfileSelectionFromInstrument(linkedId, futures);
    if (found.status === 'resolved') return subject(found.profile, found.expiration);
  }
  return activeProfile && activeExpiration && !endedExpiration
    ? subject(activeProfile, activeExpiration)
    : null;
}
