import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { cn } from '@/ui/cn';
import { VolatilityChartCard } from '../smile-card/VolatilityChartCard';
import type { useOptionSmile } from './use-option-smile';

interface Props {
  smile: ReturnType<typeof useOptionSmile>;
  profile: ProductProfile;
  className: string;
}

/** Where an option lies on the smile of its month. */
export function OptionSmile({ smile, profile, className }: Props) {
  const { chart, isError, refetch } = smile;
  if (chart) {
    return (
      <VolatilityChartCard
        chart={chart}
        productOpt={profile.productOpt}
        productUnd={profile.productUnd}
        priceDecimals={profile.underlyingPricePrecision}
        canvasMinHeight={0}
        className={cn('border-0 bg-transparent', className)}
      />
    );
  }
  return (
    <div className={cn('grid place-items-center', className)}>
      {chart === null && <EmptyDataState variant="inline" title="暂无该到期波动率曲线" />}
      {chart === undefined &&
        (isError ? <LoadFailed title="波动率曲线加载失败" onRetry={refetch} /> : <Loading />)}
    </div>
  );
}
