import { useQuery } from '@tanstack/react-query';
import { type ComponentProps, useMemo } from 'react';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import { volatilityQueries } from '@/http/volatility/volatility-queries';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { readVolatilityExpiryData } from '../../market-parts/smile/read-expiry-data';
import type { usePickedLegs } from '../legs/use-picked-legs';
import { useChainValue } from '../model/use-chain-value';
import type { OptionChainRuntime } from '../model/use-option-chain-runtime';
import { InteractiveOptionChainChart } from '../smile/InteractiveOptionChainChart';
import { OldMonthNotice } from './OldMonthNotice';
import { OptionChainEmpty } from './OptionChainEmpty';

interface Props
  extends Pick<
    ComponentProps<typeof InteractiveOptionChainChart>,
    'onSelectInstrument' | 'onOpenTimeSeries'
  > {
  profile: ProductProfile;
  expiration: string;
  runtime: OptionChainRuntime;
  legs: Pick<ReturnType<typeof usePickedLegs>, 'picked' | 'toggleOptionLeg' | 'toggleUnderlyingLeg'>;
  /** Stands there while the underlying has no quote. */
  emptyTitle: string;
}

/** A loaded month as a smile, beside that of the trading day before. */
export function OptionChainCurveView({ profile, expiration, runtime, legs, emptyTitle, ...actions }: Props) {
  const { source } = runtime;
  const hasUnderlying = useChainValue(source, (chain) => chain && chain.underlyingQuote !== undefined);
  const past = useQuery(volatilityQueries.yesterdaySurface(profile.productUnd, expiration));
  const { data } = past;
  const yesterday = useMemo(
    () => (data ? readVolatilityExpiryData(data, expiration) : null),
    [data, expiration],
  );
  // What was loaded gets into the chain a moment after the first picture.
  if (hasUnderlying === null) return null;
  if (!hasUnderlying) return <OptionChainEmpty title={emptyTitle} />;
  return (
    <div className="flex size-full flex-col">
      <OldMonthNotice isError={runtime.isError} retry={runtime.retry} />
      {/* It stays while another try is under way. */}
      {data === undefined && past.errorUpdateCount > 0 && (
        <RetryNotice onRetry={past.refetch} className="mx-2 my-1">
          昨日波动率加载失败
        </RetryNotice>
      )}
      <InteractiveOptionChainChart
        {...actions}
        className="min-h-0 flex-1"
        source={source}
        expiration={expiration}
        yesterday={yesterday}
        steps={profile}
        picked={legs.picked}
        onToggleOptionLeg={legs.toggleOptionLeg}
        onToggleUnderlyingLeg={legs.toggleUnderlyingLeg}
      />
    </div>
  );
}
