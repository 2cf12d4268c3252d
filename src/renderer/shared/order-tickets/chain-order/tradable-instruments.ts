import type { ProductProp } from '@/ctp-trading/orders/product-props';
import { productFromInstrumentId } from '@/ctp-trading/orders/volume-limit';
import type { Instrument, Product } from '@/ctp-trading/records/catalog';
import { normalizeCode } from '@/ctp-trading/vocabulary/parse';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { parseOptionInstrumentParts } from '@/shared-core/instruments/instrument-id';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { resolveCtpUnderlyingContractCode } from '../../trading/positions/linked-products';
import { getVolumeMultiple } from '../../trading/positions/volume-multiple';
import { showOrderNotice } from '../sending/order-notice';
import { findProductPropForInstrument, resolveStrategyInstrumentPriceTick } from '../ticket/product-lookup';
import type { TicketInstrumentMetadata } from '../ticket/strategy-ticket';

export const CTP_INSTRUMENT_NOT_READY_TITLE = '合约信息未就绪，无法下单';
export const CTP_MISSING_INSTRUMENT_ID_REASON = '缺少有效合约代码';

interface Catalogue {
  readonly instruments: readonly Instrument[];
  readonly products: readonly Product[];
  readonly productProps?: readonly ProductProp[];
}

export type TradableCheck =
  { readonly ok: true } | { readonly ok: false; readonly instrumentId: string; readonly reason: string };

/** Whether every contract is known well enough to be ordered; the first that is not, and why. */
export function ensureTradableInstrumentIds({
  instrumentIds,
  ...catalogue
}: Catalogue & { instrumentIds: readonly string[] }): TradableCheck {
  for (const instrumentId of instrumentIds.map((id) => id.trim())) {
    if (!instrumentId) return { ok: false, instrumentId, reason: CTP_MISSING_INSTRUMENT_ID_REASON };
    const tick = resolveStrategyInstrumentPriceTick({ instrumentId, ...catalogue });
    if (!tick.ok) return tick;
  }
  return { ok: true };
}

export function ensureTradableInstrumentIdsOrNotify(
  input: Parameters<typeof ensureTradableInstrumentIds>[0],
): boolean {
  const check = ensureTradableInstrumentIds(input);
  if (!check.ok) toastCtpInstrumentNotReady(check.reason);
  return check.ok;
}

export const toastCtpInstrumentNotReady = (reason: string): void =>
  showOrderNotice({ tone: 'error', title: CTP_INSTRUMENT_NOT_READY_TITLE, description: reason });

/** What the draft of a strategy asks about its legs. */
export const createCtpStrategyTicketResolvers = (catalogue: Catalogue) => ({
  resolvePriceStep(instrumentId: string): number | undefined {
    const tick = resolveStrategyInstrumentPriceTick({ instrumentId, ...catalogue });
    return tick.ok ? tick.priceTick : undefined;
  },
  resolveInstrumentMetadata(instrumentId: string): TicketInstrumentMetadata {
    const instrument = indexInstruments(catalogue.instruments).get(instrumentId);
    const exchangeId =
      instrument?.exchangeId.trim() ||
      findProductPropForInstrument({ instrumentId, ...catalogue })?.exchange.trim();
    return {
      ...(instrument && {
        underlyingInstrumentId: instrument.underlyingInstrumentId,
        volumeMultiple: instrument.volumeMultiple,
      }),
      ...(exchangeId && { exchangeId }),
    };
  },
});

/** Services and fronts write the same contract with and without dashes, in either case. */
const contractKey = (code: string) => normalizeCode(code).replace(/[^A-Z0-9.]/g, '');

const instrumentsByKey = new WeakMap<readonly Instrument[], ReadonlyMap<string, Instrument>>();

export function findByContractKey(instruments: readonly Instrument[], code: string): Instrument | undefined {
  let byKey = instrumentsByKey.get(instruments);
  if (!byKey) {
    // The first one of a key stays.
    byKey = new Map(instruments.toReversed().map((known) => [contractKey(known.instrumentId), known]));
    instrumentsByKey.set(instruments, byKey);
  }
  return byKey.get(contractKey(code));
}

interface OptionQuestion extends Catalogue {
  readonly contractCode: string;
  readonly profile: ProductProfile;
  readonly activeExpiration: string;
}

/**
 * The instrument behind an option's code. One that the catalogue lacks is made up from the code: enough to show and
 * price a ticket, while an order for it is refused until the catalogue has it.
 */
export function resolveTradableOptionInstrument(question: OptionQuestion): Instrument | undefined {
  const { contractCode, profile, activeExpiration, instruments, products } = question;
  const instrumentId = contractCode.trim();
  if (!instrumentId) return undefined;
  const known = findByContractKey(instruments, instrumentId);
  if (known) return known;

  const parts = parseOptionInstrumentParts(instrumentId);
  const tick = resolveStrategyInstrumentPriceTick({ ...question, instrumentId });
  const prop = findProductPropForInstrument({ ...question, instrumentId });
  const exchangeId = (prop?.exchange || profile.exchange).trim();
  if (!parts || !tick.ok || !exchangeId) return undefined;
  const strikePrice = Number(parts.strike);
  return {
    instrumentId,
    instrumentName: instrumentId,
    exchangeId,
    productId: prop?.product || profile.productOpt || productFromInstrumentId(instrumentId),
    productClass: 'Options',
    optionsType: parts.right === 'P' ? '2' : '1',
    volumeMultiple: getVolumeMultiple(instrumentId, instruments, products),
    priceTick: tick.priceTick,
    expireDate: '',
    underlyingInstrumentId: resolveCtpUnderlyingContractCode(profile, activeExpiration, instruments),
    strikePrice: Number.isFinite(strikePrice) ? strikePrice : 0,
    isTrading: true,
  };
}
