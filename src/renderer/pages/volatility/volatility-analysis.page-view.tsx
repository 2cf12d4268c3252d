/*
 * Shows the analysis of the product that `ProductPage` has resolved. Without an active profile it
 * shows a loading text and replaces the path by that of the shared product.
 */
import { useEffect } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { useNavigation } from '../../ground/navigation/navigation';
import { useProductRuntime } from '../../shared/products/product-runtime';
import { ProductPage } from '../../shared/route-code/ProductPage';
import { VolatilityAnalysisPage } from './analysis/VolatilityAnalysisPage';
import page from './volatility-analysis.page';

export default function VolatilityAnalysisTarvikPage() {
  return (
    <main className="h-full">
      <ProductPage page={page}>
        {({ activeProfile }) =>
          activeProfile ? <VolatilityAnalysisPage profile={activeProfile} /> : <VolatilityAnalysisRedirect />
        }
      </ProductPage>
    </main>
  );
}

/** The page without a product goes on to the one that the pages share. */
function VolatilityAnalysisRedirect() {
  const { productUnd } = useProductRuntime();
  const { replace } = useNavigation();
  useEffect(() => {
    // Runs again once a shared product is known; until then the loading text stays. Encoding keeps
    // special characters in a product's code from changing the path.
    if (productUnd) replace(`${page.path}/${encodeURIComponent(productUnd)}`);
  }, [productUnd, replace]);
  return <Loading text="加载波动率分析" />;
}
