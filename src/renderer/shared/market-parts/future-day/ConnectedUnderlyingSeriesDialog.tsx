import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { Dialog, DialogContent, DialogDescription, DialogTitle } from '@/ui/Dialog';
import { UnderlyingSeriesContent } from '../series/UnderlyingSeriesContent';
import { useUnderlyingSeriesPanelData } from './use-underlying-series-panel-data';

interface Props {
  productUnd: string;
  exp: string;
  onClose: () => void;
  undTitle?: string;
  isEtf?: boolean;
}

/** The running day of a future, for a month that was picked on a term structure. */
export const ConnectedUnderlyingSeriesDialog = ({ onClose, undTitle = '', ...month }: Props) => (
  <Dialog open onOpenChange={(open) => !open && onClose()}>
    <DialogContent className="max-w-[min(90%,1000px)] gap-3">
      <DialogTitle className="flex items-baseline gap-2 pr-8">
        期货价格分时图
        {undTitle && <span className="text-xs font-normal text-muted-foreground">{undTitle}</span>}
      </DialogTitle>
      <DialogDescription className="sr-only">查看期货分时走势及平值隐含波动率</DialogDescription>
      <div className="grid h-[calc(var(--window-height)*0.5)] [&>*]:min-h-0">
        <UnderlyingSeriesPanel {...month} />
      </div>
    </DialogContent>
  </Dialog>
);

export function UnderlyingSeriesPanel({
  productUnd,
  exp,
  isEtf = false,
}: Omit<Props, 'onClose' | 'undTitle'>) {
  const { data, atmvData, isLoading, isError, outdatedSince, retry } = useUnderlyingSeriesPanelData(
    productUnd,
    exp,
  );
  if (!productUnd || !exp)
    return <EmptyDataState variant="inline" title="暂无分时图数据" className="m-auto" />;
  if (isLoading) return <Loading />;
  if (isError) return <LoadFailed title="分时图加载失败" onRetry={retry} />;
  return (
    <div className="flex size-full flex-col gap-2">
      {outdatedSince !== null && (
        <FailedRefreshNotice since={outdatedSince} onRetry={retry} className="m-0" />
      )}
      <UnderlyingSeriesContent
        data={data}
        atmvData={atmvData}
        hideOpenInterest={isEtf}
        className="min-h-0 w-full flex-1"
      />
    </div>
  );
}
