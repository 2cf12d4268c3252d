/*
 * Decides what stands in the place of a contract's daily chart. The hook delivers the state and
 * the data, and the first state that applies wins: empty, then loading, then failed. Outdated days
 * or a missing volatility series do not take the chart away; they add a notice with a retry above
 * it.
 */
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import { useKlinePanelData } from '../use-kline-panel-data';
import { KlineChartContent } from './KlineChartContent';

interface Props {
  productUnd: string;
  /** YYYYMM */
  exp: string;
  isEtf: boolean;
  priceDecimals?: number;
}

/** The days of a contract since it was listed, up to this minute. Each contract has a panel of its own. */
export function DailyKlinePanel({ productUnd, exp, isEtf, priceDecimals }: Props) {
  const panel = useKlinePanelData(productUnd, exp);
  if (panel.empty) return <EmptyDataState variant="inline" title="暂无日线数据" className="m-auto" />;
  if (panel.isLoading) return <Loading />;
  // This error replaces the whole chart, unlike outdatedSince below, which leaves the days on
  // screen.
  if (panel.error) {
    return <LoadFailed title="日线加载失败" error={panel.error} onRetry={panel.retry} />;
  }
  return (
    <div className="flex size-full flex-col">
      {panel.outdatedSince !== null && (
        <FailedRefreshNotice since={panel.outdatedSince} onRetry={panel.retry} />
      )}
      {panel.lacksAtmv && <RetryNotice onRetry={panel.retry}>平值隐波加载失败</RetryNotice>}
      <div className="min-h-0 flex-1">
        <KlineChartContent
          data={panel.data}
          atmvData={panel.atmvData}
          hideVolume={isEtf}
          priceDecimals={priceDecimals}
        />
      </div>
    </div>
  );
}
