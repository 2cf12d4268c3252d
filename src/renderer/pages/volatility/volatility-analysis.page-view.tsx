import { useEffect } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { useNavigation } from '../../ground/navigation/navigation';
import { useProductRuntime } from '../../shared/products/product-runtime';
import { ProductPage } from '../../shared/route-code/ProductPage';
import { ProductVolatilities } from './analysis/ProductVolatilities';
import page from './volatility-analysis.page';

export default function VolatilityAnalysisPage() {
  return (
    <main className="h-full">
      <ProductPage page={page}>
        {({ activeProfile }) =>
          activeProfile ? <ProductVolatilities profile={activeProfile} /> : <OpenSelectedProduct />
        }
      </ProductPage>
    </main>
  );
}

/** The page without a product goes on to the one that the pages share. */
function OpenSelectedProduct() {
  const { productUnd } = useProductRuntime();
  const { replace } = useNavigation();
  useEffect(() => {
    if (productUnd) replace(`${page.path}/${encodeURIComponent(productUnd)}`);
  }, [productUnd, replace]);
  return <Loading text="加载波动率分析" />;
}
