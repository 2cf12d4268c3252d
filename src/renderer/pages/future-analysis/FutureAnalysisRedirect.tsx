/*
 * Picks a product for the bare page address and replaces the address with that product's own. The
 * shared product is taken if it has futures, otherwise the first one in the futures list that is
 * not a fund. Until the move, the code validation wrapper shows the loading text or deals with a
 * catalog that fails.
 */
import { useEffect } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { useNavigation } from '../../ground/navigation/navigation';
import { buildProductRouteCode } from '../../ground/records/code-format';
import { useFutureProductProfiles, useProductRuntime } from '../../shared/products/product-runtime';
import { CodeValidationWrapper } from '../../shared/route-code/CodeValidationWrapper';
import { useCodeValidation } from '../../shared/route-code/use-code-validation';
import page from './future-analysis.page';

/** The page without a product goes on to the one that the pages share. */
export function FutureAnalysisRedirect() {
  const { profile, productUnd: shared, isReady } = useProductRuntime();
  const futures = useFutureProductProfiles().data;
  // A fund has no futures: the page begins with a product that does.
  const hasFutures = profile !== null && !profile.isETF;
  // Empty while the futures list is not here yet, which holds the move back.
  const productUnd = hasFutures ? shared : (futures?.find(({ isETF }) => !isETF)?.productUnd ?? '');
  const { replace } = useNavigation();
  const route = useCodeValidation(undefined, { format: page.code, basePath: page.path });
  useEffect(() => {
    const code =
      isReady && productUnd && buildProductRouteCode({ format: page.code, productUnd, expiration: null });
    if (code) replace(`${page.path}/${encodeURIComponent(code)}`);
  }, [isReady, productUnd, replace]);
  // Counts as uninitialized only if the products are not ready and the catalog has failed or is
  // empty; mere waiting does not.
  return (
    <CodeValidationWrapper
      {...route}
      code={undefined}
      isInitialized={isReady || !(route.isCatalogError || route.isCatalogEmpty)}
      onRetryCatalog={route.retryCatalog}
      onReturnToDefault={route.redirectToDefault}
      onUseCurrentMonth={route.useCurrentMonth}
    >
      <Loading text="加载期货详情" />
    </CodeValidationWrapper>
  );
}
