import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { Loading } from '@/components/query-state/Loading';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { Button } from '@/ui/Button';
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
  const retry = (
    <Button size="sm" variant="outline" onClick={() => void refetch()}>
      重试
    </Button>
  );
  return (
    <div className={cn('grid place-items-center', className)}>
      {chart === null && <EmptyDataState variant="inline" title="暂无该到期波动率曲线" />}
      {chart === undefined &&
        (isError ? (
          <EmptyDataState variant="compact" title="波动率曲线加载失败" action={retry} />
        ) : (
          <Loading />
        ))}
    </div>
  );
}
