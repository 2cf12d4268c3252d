/*
 * Shows the daily chart of one contract month, with a tab for each month that the term structure
 * lists. The month goes into the panel's key along with the product, so another contract mounts a
 * fresh panel. Without a month the card says whether it is waiting, empty or failed.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import { useState } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import type { FutureTermStructureReply } from '@/http/market/market-contract';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { ExpirationMonthBadge } from '../../shared/market-parts/symbol-header/ExpirationSelector';
import { AnalysisCard } from './AnalysisCard';
import { DailyKlinePanel } from './kline/DailyKlinePanel';
import { readMonths } from './months';
import { NoChart } from './NoChart';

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
  // A choice that the current months lack is dropped while rendering; React then renders again at
  // once, before the panel of a missing contract is shown. A month that the next product has as
  // well stays chosen.
  if (chosen && !months.includes(chosen)) setChosen('');
  const month = chosen || frontMonth;
  const tabs = months.length > 0 && (
    <div className="-my-1 overflow-x-auto py-1 pr-1.5 [scrollbar-width:none]">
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
  return (
    <AnalysisCard title="期货价格日线图" action={tabs}>
      {month ? (
        <DailyKlinePanel key={code + month} productUnd={code} exp={month} {...chart} />
      ) : (
        <NoChart query={query} emptyText="暂无日线数据" errorText="合约月份加载失败" />
      )}
    </AnalysisCard>
  );
}
