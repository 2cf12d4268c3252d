import { useState } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import { SidewaysRow } from '@/components/navigation/SidewaysRow';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { WidgetNotice } from '../../../ground/desk/catalogue/WidgetNotice';
import { WidgetSkeleton } from '../../../ground/desk/catalogue/WidgetSkeleton';
import { useFutureDayDialog } from '../../../shared/market-parts/future-day/use-future-day-dialog';
import { TermStructureContent } from '../../../shared/market-parts/term-structure/TermStructureContent';
import { TERM_KINDS } from '../../../shared/market-parts/term-structure/TermStructurePanel';
import type { TermStructureBundle } from '../../../shared/market-parts/term-structure/term-bundle';
import type { TermKind } from '../../../shared/market-parts/term-structure/term-series';
import type { VolatilityShellContext } from '../widget/VolatilityShell';

interface Props
  extends Pick<
    VolatilityShellContext,
    'activeProfile' | 'isTermStructureLoading' | 'isTermStructureError' | 'retryTermStructure'
  > {
  termStructure: TermStructureBundle | undefined;
  className: string;
}

/** What changes from month to month, in figures and drawn. */
export function TermStructureBlock({ activeProfile: profile, termStructure, className, ...state }: Props) {
  const [kind, setKind] = useState<TermKind>('atmv');
  const day = useFutureDayDialog(profile);
  const content = () => {
    if (termStructure) {
      return (
        <TermStructureContent
          key={kind}
          compact
          {...termStructure}
          kind={kind}
          priceDecimals={profile?.underlyingPricePrecision}
          onMonthSelect={day.open}
        />
      );
    }
    if (state.isTermStructureLoading) return <WidgetSkeleton type="volatility2dGrid" />;
    if (state.isTermStructureError) {
      return <LoadFailed title="期限结构数据加载失败" onRetry={state.retryTermStructure} />;
    }
    return <WidgetNotice>暂无可展示的期限结构数据</WidgetNotice>;
  };
  return (
    <section aria-label="期限结构" className={className}>
      <header className="flex items-center justify-between gap-2 [@container(min-aspect-ratio:7/5)_and_(max-height:8.5rem)]:hidden">
        <h3 className="truncate font-semibold @max-[15rem]:sr-only">期限结构</h3>
        <SidewaysRow className="min-w-0">
          <PillTabs
            items={TERM_KINDS}
            activeKey={kind}
            onChange={setKind}
            tabClassName="@max-[15rem]:px-1.5!"
          />
        </SidewaysRow>
      </header>
      <div className="flex min-h-0 flex-1 flex-col overflow-x-hidden overflow-y-auto [@container(min-aspect-ratio:7/5)_and_(max-height:13rem)]:[&_table]:hidden">
        {content()}
      </div>
      {day.dialog}
    </section>
  );
}
