import { Loading } from '@/components/query-state/Loading';
import { Button } from '@/ui/Button';
import { useProductProfilesQuery } from '../products/product-runtime';

/** Stands in place of the rows; tells products that are not there yet from products that don't exist. */
export function NoMatches() {
  const { isPending, isError, refetch } = useProductProfilesQuery();
  if (isPending) return <Loading text="品种加载中" className="h-32" />;
  return (
    <div className="m-2 flex flex-col items-center gap-3 rounded-md border border-dashed px-4 py-8 text-muted-foreground">
      {isError ? '品种加载失败' : '暂无匹配结果'}
      {isError && (
        <Button size="xs" variant="outline" onClick={() => void refetch()}>
          重试
        </Button>
      )}
    </div>
  );
}
