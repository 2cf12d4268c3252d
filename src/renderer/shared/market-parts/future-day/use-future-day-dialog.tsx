import { lazy, Suspense, useState } from 'react';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { isEtfProduct, type ProductProfile } from '@/shared-core/products/product-profile';

const Dialog = lazy(async () => ({
  default: (await import('./ConnectedUnderlyingSeriesDialog')).ConnectedUnderlyingSeriesDialog,
}));

type Product = Pick<ProductProfile, 'productUnd' | 'productAlias' | 'isETF'>;

function titleOf(product: Product, expiry: string): string {
  const { productAlias } = product;
  return !productAlias || isEtfProduct(product) ? productAlias : `${productAlias} ${formatYYMM(expiry)}`;
}

/** For term structures on which a month can be picked: `open` shows its future's day, and `dialog` has to be drawn. */
export function useFutureDayDialog(product: Product | undefined) {
  const [picked, setPicked] = useState<{ product: Product; expiry: string } | null>(null);
  const dialog = picked && (
    <Suspense>
      <Dialog
        productUnd={picked.product.productUnd}
        exp={picked.expiry}
        undTitle={titleOf(picked.product, picked.expiry)}
        isEtf={isEtfProduct(picked.product)}
        onClose={() => setPicked(null)}
      />
    </Suspense>
  );
  return { open: (expiry: string) => product && setPicked({ product, expiry }), dialog };
}
