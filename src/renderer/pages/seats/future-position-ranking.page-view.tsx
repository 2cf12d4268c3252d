import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { QueryStateBoundary } from '@/components/query-state/QueryStateBoundary';
import type { PositionProductsReply } from '@/http/seats/seats-contract';
import {
  type FuturePositionDetailsParams,
  getDefaultFuturePositionDetailsParams,
  seatQueries,
} from '@/http/seats/seats-queries';
import { SeatRankings } from '../../shared/seat-rankings/SeatRankings';
import { FuturePositionFilter } from './page/FuturePositionFilter';

/** Which exchange members hold a future, on any day. */
export default function FuturePositionRankingPage() {
  const query = useQuery(seatQueries.futureProducts());
  return (
    <main className="h-full">
      <QueryStateBoundary
        query={query}
        overlayOnRefetch={false}
        isEmpty={(reply) => getDefaultFuturePositionDetailsParams(reply) === null}
      >
        {(reply) => (
          <FuturePositionContent
            productsData={reply}
            initialParams={getDefaultFuturePositionDetailsParams(reply)!}
          />
        )}
      </QueryStateBoundary>
    </main>
  );
}

interface ContentProps {
  productsData: PositionProductsReply;
  initialParams: FuturePositionDetailsParams;
}

function FuturePositionContent({ productsData, initialParams }: ContentProps) {
  const [params, setParams] = useState(initialParams);
  const query = useQuery(seatQueries.futureDetails(params));
  return (
    <div className="flex h-full flex-col">
      <FuturePositionFilter
        products={productsData.products}
        lastTradingDay={productsData.last_trading_day}
        value={params}
        onChange={setParams}
        onSubmit={() => void query.refetch()}
      />
      <div className="@container min-h-0 flex-1 overflow-y-auto">
        <QueryStateBoundary query={query} isEmpty={() => false} className="h-auto min-h-full">
          {(details) => (
            <div className="grid gap-2.5 p-3 @min-[90rem]:grid-cols-4">
              <SeatRankings details={details} chartContainerClassName="rounded-lg border bg-card" />
            </div>
          )}
        </QueryStateBoundary>
      </div>
    </div>
  );
}
