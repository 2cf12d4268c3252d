import type { ReactNode } from 'react';
import { QueryStateBoundary } from '@/components/query-state/QueryStateBoundary';
import { WidgetNotice } from '../../../ground/desk/catalogue/WidgetNotice';
import { useFutureProductProfiles, useProductProfilesQuery } from '../product-runtime';
import type { ProductCatalog } from './use-workspace-product-value-builder';

interface Props {
  catalog?: ProductCatalog;
  /** What asks the user to choose. */
  children?: ReactNode;
}

/** In a widget that shows one product, while there is none: the user has yet to choose, or the list did not come. */
export function NoProduct({
  catalog = 'product',
  children = <WidgetNotice>请选择品种</WidgetNotice>,
}: Props) {
  const products = useProductProfilesQuery();
  const futures = useFutureProductProfiles(catalog === 'future');
  return (
    <QueryStateBoundary
      query={catalog === 'future' ? futures : products}
      isEmpty={() => false}
      overlayOnRefetch={false}
    >
      {() => children}
    </QueryStateBoundary>
  );
}
