import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import type { TableChartView } from '@/components/navigation/TableChartViewTabs';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { volatilityQueries } from '@/http/volatility/volatility-queries';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { WidgetSkeleton } from '../../../ground/desk/catalogue/WidgetSkeleton';
import type { WidgetConfig } from '../../../ground/desk/tabs/workspace-tab';
import { readVolatilityExpiryData } from '../../../shared/market-parts/smile/read-expiry-data';
import { resolveOptionChainVisibleColumns } from '../../../shared/option-chain-parts/columns/option-chain-columns';
import type { usePickedLegs } from '../../../shared/option-chain-parts/legs/use-picked-legs';
import { useChainValue } from '../../../shared/option-chain-parts/model/use-chain-value';
import type { OptionChainRuntime } from '../../../shared/option-chain-parts/model/use-option-chain-runtime';
import { getOptionChainContentWidth } from '../../../shared/option-chain-parts/table/geometry';
import { HorizontalSlider } from '../../../shared/option-chain-parts/table/HorizontalSlider';
import {
  OptionChainHeader,
  type SortDirection,
} from '../../../shared/option-chain-parts/table/OptionChainHeader';
import { useOptionChainTableScroll } from '../../../shared/option-chain-parts/table/use-option-chain-table-scroll';
import { MonthContent } from '../widget/MonthContent';
import { OldMonthNotice } from '../widget/OldMonthNotice';
import { OptionChainEmpty } from '../widget/OptionChainEmpty';
import { InteractiveOptionChainChart } from './InteractiveOptionChainChart';

interface Props {
  profile: ProductProfile;
  expiration: string;
  runtime: OptionChainRuntime;
  config: WidgetConfig;
  viewMode: TableChartView;
  sortDirection: SortDirection;
  legs: ReturnType<typeof usePickedLegs>;
  onToggleSort: () => void;
  onSelectInstrument: (instrumentId: string) => void;
}

/** One month of a product, as a smile or as a table. */
export function VolatilityOptionChainPanel(props: Props) {
  const { runtime, config, viewMode } = props;
  if (runtime.staticRows.length === 0) {
    if (runtime.isLoading) return <WidgetSkeleton type="volatilityOptionChain" config={config} />;
    if (!runtime.isError) return <OptionChainEmpty title="当前到期月暂无实时期权链数据" />;
    return <LoadFailed title="实时期权链加载失败，请稍后重试" onRetry={runtime.retry} className="h-full" />;
  }
  return viewMode === 'table' ? <LiveTable {...props} /> : <LiveChart {...props} />;
}

function LiveChart({ profile, expiration, runtime, legs, onSelectInstrument }: Props) {
  const { source } = runtime;
  const hasUnderlying = useChainValue(source, (chain) => chain && chain.underlyingQuote !== undefined);
  const { data } = useQuery(volatilityQueries.yesterdaySurface(profile.productUnd, expiration));
  const yesterday = useMemo(
    () => (data ? readVolatilityExpiryData(data, expiration) : null),
    [data, expiration],
  );
  // What was loaded gets into the chain a moment after the first picture.
  if (hasUnderlying === null) return null;
  if (!hasUnderlying) return <OptionChainEmpty title="当前到期月暂无实时期权链数据" />;
  return (
    <div className="flex size-full flex-col">
      <OldMonthNotice isError={runtime.isError} retry={runtime.retry} />
      <InteractiveOptionChainChart
        className="min-h-0 flex-1"
        source={source}
        expiration={expiration}
        yesterday={yesterday}
        onSelectInstrument={onSelectInstrument}
        steps={profile}
        picked={legs.picked}
        onToggleOptionLeg={legs.toggleOptionLeg}
        onToggleUnderlyingLeg={legs.toggleUnderlyingLeg}
      />
    </div>
  );
}

function LiveTable({ config, onToggleSort, ...props }: Props) {
  const { profile, expiration, sortDirection } = props;
  const callColumns = useMemo(
    () => resolveOptionChainVisibleColumns(config, { includePosition: true }),
    [config],
  );
  const scrollController = useOptionChainTableScroll({
    contentWidth: getOptionChainContentWidth(callColumns.length),
    enabled: true,
    resetToken: [profile.productUnd, expiration, sortDirection].join('|'),
    viewportToken: expiration,
  });
  const table = { callColumns, sortDirection, scrollController };
  return (
    <div className="flex size-full flex-col">
      <div ref={scrollController.rootRef} className="min-h-0 flex-1 overflow-x-hidden overflow-y-auto">
        <OptionChainHeader {...table} onToggleSort={onToggleSort} />
        <MonthContent {...props} {...table} />
      </div>
      <div className="shrink-0 border-t px-3 py-1">
        <HorizontalSlider
          ref={scrollController.sliderRef}
          maxOffsetX={scrollController.maxOffsetX}
          onChange={scrollController.setOffsetX}
        />
      </div>
    </div>
  );
}
