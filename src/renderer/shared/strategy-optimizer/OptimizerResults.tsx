import { SearchXIcon } from 'lucide-react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { useElementSize } from '@/components/use-element-size';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { OrderLegs } from './cards/order-legs';
import { StrategyResultCard } from './cards/StrategyResultCard';
import { useOptimizerContext } from './state/OptimizerProvider';
import type { OptimizerLayout } from './state/use-choice';

interface Props {
  profile: ProductProfile;
  /** YYYYMM */
  expiration: string;
  layout: OptimizerLayout;
  onTrade?: (legs: OrderLegs) => void;
}

const GAP = 12;
/** The narrowest rooms for two and three cards side by side. */
const TWO_COLUMNS = 680;
const THREE_COLUMNS = 1080;

const MISSING_MONTH = '该月份缺失数据，无法显示策略';

/** The strategies that were found, or what stands in their way. */
export function OptimizerResults({ profile, expiration, layout, onTrade }: Props) {
  const optimizer = useOptimizerContext();
  const { results, series, underlyingInstrument, targetPrice, isMissing, error, since } = optimizer;
  const [grid, size] = useElementSize<HTMLDivElement>();
  const { width = 0 } = size ?? {};
  const columns = layout === 'sidebar' || width < TWO_COLUMNS ? 1 : width < THREE_COLUMNS ? 2 : 3;
  // Whole pixels: a chart that is stretched by a fraction takes much longer to lay out.
  const cardWidth = Math.floor((width - (columns - 1) * GAP) / columns);
  const retry = () => void optimizer.refreshPrices().catch(() => {});

  if (!results || !series || !underlyingInstrument || targetPrice === undefined) {
    if (isMissing) return <LoadFailed title={MISSING_MONTH} error="请选择其他标的或月份" onRetry={retry} />;
    return error ? <LoadFailed title="策略加载失败" error={error} onRetry={retry} /> : <Loading />;
  }
  return (
    <>
      {(isMissing || error) && (
        <FailedRefreshNotice
          className="mx-0 mt-0"
          text={isMissing ? '该月份暂无新数据，下面的策略' : '刷新失败，下面的策略'}
          since={since}
          onRetry={retry}
        />
      )}
      {results.length === 0 && <EmptyResultsView />}
      <div
        ref={grid}
        className="grid gap-3"
        style={{ gridTemplateColumns: `repeat(${columns}, ${cardWidth}px)` }}
      >
        {size &&
          results.map((result) => (
            <StrategyResultCard
              // A month has one of each kind: its card stays while another one takes the first place.
              key={`${profile.productUnd}${expiration}:${result.strategy.definition.id}`}
              result={result}
              chartTarget={optimizer.chartTarget}
              series={series}
              underlyingInstrument={underlyingInstrument}
              sentiment={optimizer.sentiment}
              targetPrice={targetPrice}
              activeProfile={profile}
              activeExpiration={expiration}
              onTrade={onTrade}
              width={cardWidth}
            />
          ))}
      </div>
    </>
  );
}

const ADVICE = [
  '调整目标价格或市场观点',
  '选择不同的到期日',
  '调整风险偏好设置',
  '该标的可能缺少足够的流动性期权',
];

const EmptyResultsView = () => (
  <EmptyDataState
    icon={<SearchXIcon className="size-5" />}
    title="未找到合适的策略"
    description="建议调整以下参数："
    action={
      <ul className="list-disc pl-4 text-left text-muted-foreground">
        {ADVICE.map((advice) => (
          <li key={advice}>{advice}</li>
        ))}
      </ul>
    }
  />
);
