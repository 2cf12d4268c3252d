/*
 * Sends a visit without a product code on to the address of the shared product. Until the runtime
 * is ready and a code can be built, the validation wrapper stands here, with a loading text
 * inside.
 */
import { useEffect } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { useNavigation } from '../page-runtime/navigation';
import { useProductRuntime } from '../products/product-runtime';
import { CodeValidationWrapper } from '../route-code/CodeValidationWrapper';
import { buildProductRouteCode } from '../route-code/code-format';
import { useCodeValidation } from '../route-code/use-code-validation';
import page from './future-analysis.page';

/** The page without a product goes on to the one that the pages share. */
export function FutureAnalysisRedirect() {
  const { productUnd, isReady } = useProductRuntime();
  const { replace } = useNavigation();
  // There is no code to check; the result serves to give the wrapper the state of the catalog and
  // its ways out.
  const route = useCodeValidation(undefined, { format: page.code, basePath: page.path });
  useEffect(() => {
    // False until the runtime is ready; the effect runs again when that or the product changes.
    const code = isReady && buildProductRouteCode({ format: page.code, productUnd, expiration: null });
    // Replaces the history entry, since going back to this address would only lead forward again.
    if (code) replace(`${page.path}/${encodeURIComponent(code)}`);
  }, [isReady, productUnd, replace]);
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
