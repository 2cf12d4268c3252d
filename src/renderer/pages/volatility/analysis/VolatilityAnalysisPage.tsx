/*
 * Loads the volatility data of one product and decides what stands below the toolbar. The toolbar
 * is drawn in every state, so the product can be changed even while loading or after a failure.
 * Once there is a view model, the term structures stand beside or above either the smile cards or
 * the 3D surface, depending on the stored view mode.
 */
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { VolatilityViewModel } from '../../../shared/market-parts/volatility-view-model';
import { OptionViewerCharts } from './OptionViewerCharts';
import { OptionViewerPanel } from './OptionViewerPanel';
import { SurfaceBox } from './SurfaceBox';
import { useVolatilityAnalysisSettings } from './settings';
import { useVolatilityAnalysisData } from './use-volatility-analysis-data';
import { VolatilityAnalysisToolbar } from './VolatilityAnalysisToolbar';

/** All volatilities of one product. */
export function VolatilityAnalysisPage({ profile }: { profile: ProductProfile }) {
  const { viewModel, isError, outdatedSince, retry, history } = useVolatilityAnalysisData(profile);
  // The order of the tests matters. Data wins over an error, so a failed refresh does not take the
  // charts away. Null means loaded with nothing to show, while undefined means not loaded: then
  // isError chooses between loading and failure.
  const content = () => {
    if (viewModel) return <OptionViewerContent profile={profile} viewModel={viewModel} />;
    if (viewModel === null) return <EmptyDataState title="暂无可展示的波动率图表" className="m-3" />;
    if (!isError) return <Loading text="加载波动率分析" className="flex-1" />;
    return <Failure retry={retry} />;
  };
  // The notice of a failed refresh needs both older data and the time it dates from; without data
  // the failure screen takes its place.
  return (
    <div className="@container flex min-h-full flex-col">
      <VolatilityAnalysisToolbar profile={profile} history={history} />
      {viewModel && outdatedSince !== null && (
        <FailedRefreshNotice
          text="数据刷新失败，当前展示最近一次成功加载的数据，"
          since={outdatedSince}
          onRetry={retry}
        />
      )}
      {content()}
    </div>
  );
}

function OptionViewerContent({
  profile,
  viewModel,
}: {
  profile: ProductProfile;
  viewModel: VolatilityViewModel;
}) {
  // The toolbar sets this mode through the same settings hook, so no prop for it passes through
  // the page.
  const viewMode = useVolatilityAnalysisSettings((settings) => settings.viewMode);
  // In a wide container the panel's scroll area is absolute: it takes its height from the charts
  // beside it and scrolls, instead of making the row taller.
  return (
    <div className="flex flex-1 flex-col gap-2.5 p-3 @3xl:flex-row">
      <div className="relative shrink-0 @3xl:w-87.5">
        <div className="[scrollbar-width:thin] @3xl:absolute @3xl:inset-0 @3xl:overflow-y-auto">
          <OptionViewerPanel profile={profile} {...viewModel.termStructure} />
        </div>
      </div>
      <div className="flex min-h-125 min-w-0 flex-1">
        {viewMode === '2d' ? (
          <OptionViewerCharts profile={profile} {...viewModel} />
        ) : (
          <SurfaceBox profile={profile} charts={viewModel.simpleCharts} />
        )}
      </div>
    </div>
  );
}

const Failure = ({ retry }: { retry: () => void }) => (
  <LoadFailed title="波动率数据加载失败" onRetry={retry} className="flex-1" />
);
