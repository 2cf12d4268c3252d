import { DefaultErrorFallback } from '@/components/query-state/QueryStateBoundary';
import { WidgetNotice } from '../../workspace/catalogue/WidgetNotice';
import { useProductProfilesQuery } from '../product-runtime';

/** In a widget that shows one product, while there is none: the user has yet to choose, or the list did not come. */
export function NoProduct() {
  const { data, error, refetch } = useProductProfilesQuery();
  if (data || !error) return <WidgetNotice>请选择品种</WidgetNotice>;
  return (
    <div className="flex size-full items-center justify-center p-4">
      <DefaultErrorFallback error={error} retry={() => void refetch()} />
    </div>
  );
}
