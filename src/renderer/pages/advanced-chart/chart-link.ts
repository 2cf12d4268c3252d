import type { Instrument } from '@/ctp-trading/records/catalog';
import { parseCompositeCode } from '@/shared-core/instruments/composite-code';
import { isSameExpiryMonth } from '@/shared-core/instruments/expiry';
import { findProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import type { InstrumentLinkValue } from '../../ground/desk/tabs/link-types';
import { resolveCtpUnderlyingContractCode } from '../../shared/trading/positions/linked-products';

/**
 * What the widgets of a tab follow when a contract is picked in the chart: the future of its product and month. None
 * for what the trading front does not know.
 */
export function resolveAdvancedChartInstrumentLink(
  symbol: string,
  profiles: readonly ProductProfile[],
  instruments: readonly Instrument[],
): (InstrumentLinkValue & { kind: 'instrument' }) | null {
  const { productCode, expiration } = parseCompositeCode(symbol.trim().toUpperCase());
  const profile = findProductProfile(profiles, productCode);
  const month = profile?.availableExpirations.find(({ exp }) => isSameExpiryMonth(exp, expiration))?.exp;
  const instrumentId = resolveCtpUnderlyingContractCode(profile, month, instruments);
  if (!profile || !month || !instrumentId) return null;
  return {
    kind: 'instrument',
    instrumentId,
    selection: { productUnd: profile.productUnd, expiration: month },
  };
}
