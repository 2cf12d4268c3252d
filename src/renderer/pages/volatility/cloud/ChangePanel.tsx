import type { ProductProfile } from '@/shared-core/products/product-profile';
import { buildUnderlyingSeriesTitle, isEtfProduct } from '@/shared-core/products/product-profile';
import { UnderlyingSeriesPanel } from '../../../shared/market-parts/future-day/ConnectedUnderlyingSeriesDialog';

interface Props {
  productUnd: string;
  expiry: string;
  profile: ProductProfile | undefined;
}

/** Not every fund has "ETF" in its name. */
function titleOf({ productUnd, expiry, profile }: Props): string {
  const productAlias = profile?.productAlias || productUnd;
  return isEtfProduct(profile) ? productAlias : buildUnderlyingSeriesTitle({ exp: expiry, productAlias });
}

/** The day of a product's main month. */
export const ChangePanel = ({ productUnd, expiry, profile }: Props) => (
  <section className="flex flex-col gap-2">
    <h3 className="text-center font-semibold">{titleOf({ productUnd, expiry, profile })}</h3>
    <div className="grid h-[calc(var(--window-height)*0.35)] min-h-75 [&>*]:min-h-0">
      <UnderlyingSeriesPanel productUnd={productUnd} exp={expiry} isEtf={profile?.isETF} />
    </div>
  </section>
);
