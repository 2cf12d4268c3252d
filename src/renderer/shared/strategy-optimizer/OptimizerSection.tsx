import type { ReactNode } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { ExpiredMonth } from '../products/ExpiredMonth';
import { useMonthExpired } from '../products/use-month-expired';
import type { OrderLegs } from './cards/order-legs';
import { TargetSelector } from './controls/TargetSelector';
import { OptimizerResults } from './OptimizerResults';
import { OptimizerProvider, useOptimizerContext } from './state/OptimizerProvider';
import type { OptimizerLayout } from './state/use-choice';

interface Props {
  profile: ProductProfile;
  /** YYYYMM */
  expiration: string;
  /** Stands above what scrolls and may use the optimizer. */
  header?: ReactNode;
  /** "sidebar": one narrow column. */
  layout?: OptimizerLayout;
  /** Takes a strategy's contracts into an order; without it a card leads to the builder. */
  onTrade?: (legs: OrderLegs) => void;
}

/** Proposes strategies of one month for what the user expects of the market. */
export function OptimizerSection({ header, layout = 'page', onTrade, ...month }: Props) {
  const isExpired = useMonthExpired(month.profile, month.expiration);
  return (
    <OptimizerProvider {...month} layout={layout}>
      <div className="flex h-full min-h-0 flex-col">
        {header}
        <div className="flex min-h-0 flex-1 flex-col gap-3 overflow-x-hidden overflow-y-auto overscroll-contain p-3">
          {isExpired ? (
            <ExpiredMonth advice="请选择其他月份" />
          ) : (
            <>
              {/* A target that is being typed ends with its month. */}
              <Controls
                key={`${month.profile.productUnd}${month.expiration}`}
                isCompact={layout === 'sidebar'}
              />
              <OptimizerResults {...month} layout={layout} onTrade={onTrade} />
            </>
          )}
        </div>
      </div>
    </OptimizerProvider>
  );
}

/** Nothing can be chosen before the market is there. */
function Controls({ isCompact }: { isCompact: boolean }) {
  const { underlyingInstrument, targetPrice, ...optimizer } = useOptimizerContext();
  if (!underlyingInstrument || targetPrice === undefined) return null;
  return (
    <TargetSelector
      tickValue={optimizer.mix}
      sentiment={optimizer.sentiment}
      targetPrice={targetPrice}
      underlying={underlyingInstrument}
      onSentimentChange={optimizer.onSentimentChange}
      onTargetChange={optimizer.onTargetChange}
      onTickChange={optimizer.onMixChange}
      isCompact={isCompact}
    />
  );
}
