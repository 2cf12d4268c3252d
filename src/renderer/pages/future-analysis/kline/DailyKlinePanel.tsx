import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { Loading } from '@/components/query-state/Loading';
import { DefaultErrorFallback } from '@/components/query-state/QueryStateBoundary';
import { FailedRefreshNotice } from '../../../shared/market-parts/refresh/FailedRefreshNotice';
import { RetryNotice } from '../../../shared/market-parts/refresh/RetryNotice';
import { useKlinePanelData } from '../use-kline-panel-data';
import { KlineChartContent } from './KlineChartContent';

interface Props {
  productUnd: string;
  /** YYYYMM */
  exp: string;
  isEtf: boolean;
  priceDecimals?: number;
}

/** The days of a contract since it was listed, up to this minute. */
export function DailyKlinePanel({ productUnd, exp, isEtf, priceDecimals }: Props) {
  const panel = useKlinePanelData(productUnd, exp);
  if (panel.empty) return <EmptyDataState variant="inline" title="暂无日线数据" className="m-auto" />;
  if (panel.isLoading) return <Loading />;
  if (panel.error) {
    return (
      <div className="m-auto">
        <DefaultErrorFallback error={panel.error} retry={panel.retry} />
      </div>
    );
  }
  return (
    <div className="flex size-full flex-col">
      {panel.outdatedSince !== null && (
        <FailedRefreshNotice since={panel.outdatedSince} onRetry={panel.retry} />
      )}
      {panel.lacksAtmv && <RetryNotice onRetry={panel.retry}>平值隐波加载失败</RetryNotice>}
      <div className="min-h-0 flex-1">
        <KlineChartContent
          key={productUnd + exp}
          data={panel.data}
          atmvData={panel.atmvData}
          hideVolume={isEtf}
          priceDecimals={priceDecimals}
        />
      </div>
    </div>
  );
}
