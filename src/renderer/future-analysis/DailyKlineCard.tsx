/*
 * Shows the daily prices of one contract month, with a tab for each month in the card's header.
 * The months and the front month are read from the query that the caller passes in, and the user's
 * choice is the only state. The month that results goes to the chart panel; without one, the card
 * tells an empty answer, loading and failure apart.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import { useState } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { Loading } from '@/components/query-state/Loading';
import { DefaultErrorFallback } from '@/components/query-state/QueryStateBoundary';
import type { FutureTermStructureReply } from '@/http/market/market-contract';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { ExpirationMonthBadge } from '../market-parts/symbol-header/ExpirationSelector';
import { AnalysisCard } from './AnalysisCard';
import { DailyKlinePanel } from './kline/DailyKlinePanel';
import { readMonths } from './months';

interface Props {
  code: string;
  isEtf: boolean;
  priceDecimals: number | undefined;
  /** Tells the months. */
  query: UseQueryResult<FutureTermStructureReply>;
}

/** The days of one month, at first of the one with the most open interest. */
export function DailyKlineCard({ code, query, ...chart }: Props) {
  /** Empty while the user has not chosen: then the front month shows, whichever it is. */
  const [chosen, setChosen] = useState('');
  const { months, frontMonth } = readMonths(query.data);
  // Drops a choice that the months no longer include, as after a change of product. React then
  // renders again before it draws the children, and the empty choice ends the loop.
  if (chosen && !months.includes(chosen)) setChosen('');
  // Without a choice the chart follows the front month when the data names another; a chosen month
  // stays.
  const month = chosen || frontMonth;
  const tabs = months.length > 0 && (
    <div className="overflow-x-auto [scrollbar-width:none]">
      <PillTabs
        tabClassName="sm:px-1.5"
        activeKey={month}
        onChange={setChosen}
        items={months.map((key) => ({
          key,
          label: <ExpirationMonthBadge monthLabel={formatYYMM(key)} showFrontTag={key === frontMonth} />,
        }))}
      />
    </div>
  );
  const content = () => {
    // Checked before the error, so a failed refetch doesn't take away a chart whose month is still
    // known.
    if (month) return <DailyKlinePanel productUnd={code} exp={month} {...chart} />;
    if (query.data !== undefined)
      return <EmptyDataState variant="inline" title="暂无日线数据" className="m-auto" />;
    // Neither data nor an error yet counts as loading.
    if (!query.error) return <Loading text="加载中..." />;
    return (
      <div className="m-auto">
        <DefaultErrorFallback error="合约月份加载失败" retry={() => void query.refetch()} />
      </div>
    );
  };
  return (
    <AnalysisCard title="期货价格日线图" action={tabs}>
      {content()}
    </AnalysisCard>
  );
}
