import type { ReactNode } from 'react';
import { usePathname } from '../../ground/navigation/navigation';
import { pathSegmentAfterPrefix } from '../../ground/navigation/watchlist-paths';
import type { CodeFormat } from '../../ground/records/code-format';
import { CodeValidationWrapper } from './CodeValidationWrapper';
import { useCodeValidation } from './use-code-validation';

interface Props {
  /** Its record: the address goes on with a code of that format. */
  page: { readonly path: string; readonly code: CodeFormat };
  /** Without a code in the address there is neither product nor month. */
  children: (route: ReturnType<typeof useCodeValidation>) => ReactNode;
}

/** A page about the product, and for some the month, that its address names; or why there is none. */
export function ProductPage({ page, children }: Props) {
  const code = pathSegmentAfterPrefix(usePathname(), page.path) ?? undefined;
  const route = useCodeValidation(code, { format: page.code, basePath: page.path });
  return (
    <CodeValidationWrapper
      {...route}
      code={code}
      isInitialized={route.isProductsReady}
      onRetryCatalog={route.retryCatalog}
      onReturnToDefault={route.redirectToDefault}
      onUseCurrentMonth={route.useCurrentMonth}
    >
      {children(route)}
    </CodeValidationWrapper>
  );
}
