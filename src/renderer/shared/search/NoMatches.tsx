import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { useProductProfilesQuery } from '../products/product-runtime';

const Failure = (props: { title: string; onRetry: () => unknown }) => (
  // biome-ignore lint/a11y/noStaticElementInteractions: a command menu around it must not take Enter away from the button
  <div className="m-auto" onKeyDown={(event) => event.key === 'Enter' && event.stopPropagation()}>
    <LoadFailed {...props} className="h-32" />
  </div>
);

/** Stands in place of the rows; tells products that are not there yet from products that don't exist. */
export function NoMatches() {
  const { isPending, isError, refetch } = useProductProfilesQuery();
  if (isPending) return <Loading text="品种加载中" className="h-32" />;
  if (isError) return <Failure title="品种加载失败" onRetry={refetch} />;
  return <EmptyDataState variant="inline" title="暂无匹配结果" />;
}
