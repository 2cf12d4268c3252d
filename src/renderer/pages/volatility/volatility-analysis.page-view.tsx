import { useEffect } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { useNavigation, usePathname } from '../../ground/navigation/navigation';
import { pathSegmentAfterPrefix } from '../../ground/navigation/watchlist-paths';
import { useProductRuntime } from '../../shared/products/product-runtime';
import { CodeValidationWrapper } from '../../shared/route-code/CodeValidationWrapper';
import { useCodeValidation } from '../../shared/route-code/use-code-validation';
import { ProductVolatilities } from './analysis/ProductVolatilities';
import page from './volatility-analysis.page';

export default function VolatilityAnalysisPage() {
  const code = pathSegmentAfterPrefix(usePathname(), page.path) ?? undefined;
  const { activeProfile, ...route } = useCodeValidation(code, { format: page.code, basePath: page.path });
  return (
    <main className="h-full">
      <CodeValidationWrapper
        {...route}
        code={code}
        isInitialized={route.isProductsReady}
        activeProfile={activeProfile}
        onRetryCatalog={route.retryCatalog}
        onReturnToDefault={route.redirectToDefault}
        onUseCurrentMonth={route.useCurrentMonth}
      >
        {activeProfile ? <ProductVolatilities profile={activeProfile} /> : <OpenSelectedProduct />}
      </CodeValidationWrapper>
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
