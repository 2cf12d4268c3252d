import { parseCompositeCode } from '@/shared-core/instruments/composite-code';
import { findProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';

/** What the page's address asks for; what it doesn't name is empty. */
export interface BuilderRoute {
  /** Of a saved trade. */
  code: string;
  /** Product and month. */
  symbol: string;
  definitionId: string;
  /** The legs of a shared strategy. */
  strategy: string;
}

/** A product's month (M2609), as the watchlist leads to it, listed or not, and not the code of a saved trade. */
function isProductMonth(segment: string, profiles: readonly ProductProfile[]): boolean {
  const { productCode, expiration } = parseCompositeCode(segment);
  return Boolean(expiration && findProductProfile(profiles, productCode));
}

export function readBuilderRoute(
  segment: string | null | undefined,
  searchParams: URLSearchParams,
  profiles: readonly ProductProfile[],
): BuilderRoute {
  const code = segment ?? '';
  const parameters = {
    definitionId: searchParams.get('definitionId') ?? '',
    strategy: searchParams.get('strategy') ?? '',
  };
  if (isProductMonth(code, profiles)) return { code: '', symbol: code, ...parameters };
  return { code, symbol: searchParams.get('symbol') ?? '', ...parameters };
}

/** Whether the address brings a strategy of its own; else it only picks a product, as the user does in the header. */
export const namesStrategy = ({ code, definitionId, strategy }: BuilderRoute): boolean =>
  Boolean(code || definitionId || strategy);
