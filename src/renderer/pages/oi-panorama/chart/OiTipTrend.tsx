/*
 * Finds the preview code for a product and draws its trend line inside the hover tip.
 */
import { TipTrend } from '../../../shared/market-parts/quadrant/TipTrend';
import { useProductProfilesQuery } from '../../../shared/products/product-runtime';
import { resolveOiPreviewCode } from './preview-code';

interface Props {
  symbol: string;
  isRising: boolean;
  width: number;
}

/** Nothing for products without options: only theirs are recorded. */
export function OiTipTrend({ symbol, ...look }: Props) {
  const profiles = useProductProfilesQuery();
  const code = resolveOiPreviewCode(symbol, profiles.data ?? []);
  // While the profiles are pending a missing code is not final, so TipTrend is rendered without
  // one until they arrive.
  if (!code && !profiles.isPending) return null;
  return <TipTrend {...look} code={code} height={44} strokeWidth={1.2} />;
}
