import type { ReactNode } from 'react';
import { ErrorBanner } from '@/components/query-state/ErrorBanner';
import { QueryStateBoundary } from '@/components/query-state/QueryStateBoundary';
import type { TimeRange } from '@/shared-core/calendar/query-windows';
import { Dialog, DialogContent } from '@/ui/Dialog';
import { PortfolioProfitSections } from './PortfolioProfitSections';
import { nameUnpriced } from './profit-metrics';
import type { usePortfolioProfitSections } from './use-portfolio-profit-sections';

interface Props {
  sections: ReturnType<typeof usePortfolioProfitSections>;
  /** Of the charts' time labels. */
  selectedTimeRange: TimeRange;
  /** Charts of one name have one cursor. */
  syncId: string;
  /** The title, and what belongs to it. */
  header: ReactNode;
  onClose: () => void;
  children?: ReactNode;
}

/** What a strategy has made, or would have. */
export function ProfitDialog({ sections, header, onClose, children, ...charts }: Props) {
  const unpriced = nameUnpriced(sections.data?.positionRows ?? []);
  return (
    <Dialog open onOpenChange={(isOpen) => !isOpen && onClose()}>
      <DialogContent
        aria-describedby={undefined}
        className="flex h-[min(calc(var(--window-height)*0.9),840px)] max-w-[min(94%,1400px)] flex-col gap-3"
      >
        <div className="flex flex-wrap items-center gap-x-4 gap-y-2 pr-8">{header}</div>
        {unpriced && (
          <ErrorBanner
            variant="warning"
            message={`${unpriced} 在此期间没有行情：总盈亏不含该合约，收益率、成本和组合价值无法计算`}
          />
        )}
        <div className="min-h-0 flex-1 overflow-y-auto">
          <QueryStateBoundary query={sections} failedTitle="加载分时数据失败，请稍后重试">
            {(data) => <PortfolioProfitSections {...charts} data={data} showSummaryCards />}
          </QueryStateBoundary>
        </div>
        {children}
      </DialogContent>
    </Dialog>
  );
}
