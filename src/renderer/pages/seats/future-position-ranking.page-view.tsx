import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { QueryStateBoundary } from '@/components/query-state/QueryStateBoundary';
import type { PositionRankProductList } from '@/http/seats/seats-contract';
import {
  type FuturePositionDetailsParams,
  getDefaultFuturePositionDetailsParams,
  seatQueries,
} from '@/http/seats/seats-queries';
import { SeatRankings } from '../../shared/seat-rankings/SeatRankings';
import { FuturePositionFilter } from './page/FuturePositionFilter';

/** Which exchange members hold a future, on any day. */
export default function FuturePositionRankingTarvikPage() {
  const query = useQuery(seatQueries.futurePositionProducts());
  return (
    <main className="h-full">
      <QueryStateBoundary
        query={query}
        failedTitle="席位排名加载失败"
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
  productsData: PositionRankProductList;
  initialParams: FuturePositionDetailsParams;
}

function FuturePositionContent({ productsData, initialParams }: ContentProps) {
  const [picked, setPicked] = useState(initialParams);
  // The newest day is followed until the user picks another.
  const [hasPickedDay, setPickedDay] = useState(false);
  const params = hasPickedDay ? picked : { ...picked, day: initialParams.day };
  const query = useQuery(seatQueries.futurePositionDetails(params));
  return (
    <div className="flex h-full flex-col">
      <FuturePositionFilter
        products={productsData.products}
        lastTradingDay={productsData.last_trading_day}
        value={params}
        onChange={(next) => {
          setPicked(next);
          if (next.day !== params.day) setPickedDay(next.day !== initialParams.day);
        }}
        onSubmit={() => void query.refetch()}
      />
      <div className="@container min-h-0 flex-1 overflow-y-auto">
        <QueryStateBoundary
          query={query}
          failedTitle="席位排名加载失败"
          isEmpty={() => false}
          className="h-auto min-h-full"
        >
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
