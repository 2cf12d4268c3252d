import type { Instrument } from '@/ctp-trading/records/catalog';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import {
  getProductFromInstrument,
  parseInstrumentId,
  parseOptionInstrumentParts,
} from '@/shared-core/instruments/instrument-id';
import {
  domesticProfiles,
  findProductProfile,
  type ProductProfile,
} from '@/shared-core/products/product-profile';
import {
  resolveCtpUnderlyingContractCode,
  resolveProfileSelectionFromCode,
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

  // The option chain of a foreign product hands on contracts that the trading front doesn't have.
  const isTraded = indexInstruments(instruments).has(linkedId);
  const candidates = (profiles: readonly ProductProfile[]) =>
    isTraded ? domesticProfiles(profiles) : profiles;
  if (parseOptionInstrumentParts(linkedId)) {
    const optionProfile = findProductProfile(candidates(options), getProductFromInstrument(linkedId));
    const expiration = optionSeriesExpiration(linkedId, optionProfile);
    if (optionProfile && expiration && expiration !== endedExpiration) {
      const future = futures.find(({ productUnd }) => productUnd === optionProfile.productUnd);
      return subject(future ?? optionProfile, expiration, linkedId);
    }
  } else if (parseInstrumentId(linkedId).kind === 'future') {
    const found = resolveProfileSelectionFromCode(linkedId, candidates(futures));
    if (found.status === 'resolved') return subject(found.profile, found.expiration);
  }
  return activeProfile && activeExpiration && !endedExpiration
    ? subject(activeProfile, activeExpiration)
    : null;
}
