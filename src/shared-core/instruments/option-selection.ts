import { generateOptionSymbol, toNativeExpiryCode } from './composite-code';
import { normalizeOptionProductCode, toOptionProductCode } from './product-codes';

interface OptionSelectionProfile {
  productUnd: string;
  productOpt: string;
  exchange: string;
  isETF: boolean;
  isOverseas: boolean;
}

export interface OptionSelection {
  profile: OptionSelectionProfile | null | undefined;
  expiration: string;
  optionType: string;
  strike: number;
  contractCode?: string | null;
}

const INDEX_PRODUCTS: ReadonlySet<string> = new Set(['IF', 'IH', 'IM']);

/**
 * The contract behind an option that the user picked, or null when it can't be proved to be that one: an
 * order must never reach a neighbouring contract.
 */
export function resolveOptionSelectionContractCode(selection: OptionSelection): string | null {
  const { profile, expiration, optionType, strike } = selection;
  if (!profile?.productUnd || !expiration) return null;
  if (optionType !== 'C' && optionType !== 'P') return null;
  if (!Number.isFinite(strike) || strike <= 0) return null;
  const sourceCode = selection.contractCode?.trim() ?? '';
  const productUnd = profile.productUnd.toUpperCase();
  if (!INDEX_PRODUCTS.has(productUnd)) {
    return sourceCode || generateOptionSymbol(profile.productUnd, expiration, optionType, strike);
  }
  const productOpt = toOptionProductCode(productUnd);
  const isIndexOption =
    profile.exchange === 'CFFEX' &&
    !profile.isETF &&
    !profile.isOverseas &&
    normalizeOptionProductCode(profile.productOpt).toUpperCase() === productOpt &&
    /^(?:20)?\d\d(?:0[1-9]|1[0-2])$/.test(expiration) &&
    Number.isSafeInteger(strike);
  if (!isIndexOption) return null;
  const code = `${productOpt}${toNativeExpiryCode(expiration, profile.exchange)}-${optionType}-${strike}`;
  return sourceCode === '' || sourceCode === code ? code : null;
}
