import { type ComponentProps, useMemo } from 'react';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { OptionChainColumn } from '@/shared-core/quotes/option-chain-columns';
import { WidgetSkeleton } from '../../../ground/desk/catalogue/WidgetSkeleton';
import { useTimeSeriesDialog } from '../../market-parts/option-day/use-time-series-dialog';
import { useCtpTradingState } from '../../trading/provider/hooks';
import { selectedLegKeys, selectedUnderlyingSide } from '../legs/leg-marks';
import type { usePickedLegs } from '../legs/use-picked-legs';
import { buildNetPositionsByInstrumentId } from '../model/chain-rows';
import type { OptionChainRuntime } from '../model/use-option-chain-runtime';
import type { SortDirection } from '../table/OptionChainHeader';
import { OptionChainTable } from '../table/OptionChainTable';
import type { TableScrollController } from '../table/use-option-chain-table-scroll';
import { OldMonthNotice } from './OldMonthNotice';
import { OptionChainEmpty } from './OptionChainEmpty';

interface Props
  extends Pick<ComponentProps<typeof OptionChainTable>, 'focusedStrike' | 'focusToken' | 'onFocusStrike'> {
  profile: ProductProfile;
  expiration: string;
  runtime: OptionChainRuntime;
  legs: Pick<ReturnType<typeof usePickedLegs>, 'picked' | 'toggleOptionLeg' | 'toggleUnderlyingLeg'>;
  callColumns: readonly OptionChainColumn[];
  sortDirection: SortDirection;
  scrollController: TableScrollController;
  onSelectInstrument?: (instrumentId: string) => void;
  /** A right click on a price shows the option's day. */
  enableTimeSeries?: boolean;
}

const selectPositions = ({ positions }: TradingState) => positions;

/** What lies under the head of the open month. */
export function MonthContent({
  profile,
  expiration,
  runtime,
  legs,
  onSelectInstrument,
  enableTimeSeries = true,
  ...props
}: Props) {
  const positions = useCtpTradingState(selectPositions);
  const netPositions = useMemo(() => buildNetPositionsByInstrumentId(positions), [positions]);
  const { picked } = legs;
  const selectedLegKeySet = useMemo(() => selectedLegKeys(picked), [picked]);
  const { staticRows, source } = runtime;
  const series = useTimeSeriesDialog();

  if (runtime.isLoading) {
    return (
      <div className="h-64">
        <WidgetSkeleton type="optionChain" />
      </div>
    );
  }
  if (staticRows.length === 0) {
    return runtime.isError ? (
      <LoadFailed error="请稍后重试或切换到期月。" onRetry={runtime.retry} className="min-h-40" />
    ) : (
      <OptionChainEmpty title="暂无 T型报价数据" description="当前标的和到期月暂无可展示报价。" />
    );
  }
  return (
    <>
      {series.dialog}
      <OldMonthNotice isError={runtime.isError} retry={runtime.retry} />
      <OptionChainTable
        {...props}
        staticRows={staticRows}
        source={source}
        productUnd={profile.productUnd}
        productAlias={profile.productAlias}
        activeExpiration={expiration}
        showUnderlyingExpiration={!profile.isETF}
        optionPricePrecision={profile.optionPricePrecision}
        optionMinimumPriceMove={profile.optionMinimumPriceMove}
        underlyingPricePrecision={profile.underlyingPricePrecision}
        underlyingMinimumPriceMove={profile.underlyingMinimumPriceMove}
        netPositionsByInstrumentId={netPositions}
        selectedLegKeySet={selectedLegKeySet}
        selectedUnderlyingSide={selectedUnderlyingSide(picked.underlyingLegs, expiration)}
        onToggleOptionLeg={legs.toggleOptionLeg}
        onOpenTimeSeries={
          enableTimeSeries
            ? (strike, right) =>
                series.open({ product: profile.productOpt, exp: expiration, right, strike: String(strike) })
            : undefined
        }
        onToggleUnderlyingLeg={legs.toggleUnderlyingLeg}
        onSelectOptionInstrument={onSelectInstrument}
        onSelectUnderlyingInstrument={
          onSelectInstrument && (({ contract_code }) => onSelectInstrument(contract_code))
        }
      />
    </>
  );
}
