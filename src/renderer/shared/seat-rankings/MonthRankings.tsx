/*
 * Shows the rankings of one product month in two steps. The first query brings the ranked products
 * and the last trading day; the product and its position code are looked up there, and only then
 * does `Details` mount and ask for the rankings themselves. A product or month that is not found
 * ends in an empty state that names the code, with wording chosen by kind.
 */
import { useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { QueryStateBoundary } from '@/components/query-state/QueryStateBoundary';
import type { PositionRankProductList } from '@/http/seats/seats-contract';
import { seatQueries } from '@/http/seats/seats-queries';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { findPositionCode } from './position-code';
import { SeatRankings } from './SeatRankings';

export type RankedKind = 'option' | 'future';
export type Direction = 'C' | 'P';

export interface RankingsLook {
  chartContainerClassName?: string;
  loadingFallback?: ReactNode;
  /**
   * Counts for the details alone, where it is on unless turned off; the product list does not use
   * it.
   */
  overlayOnRefetch?: boolean;
}

interface RankingsProps extends RankingsLook {
  kind: RankedKind;
  direction: Direction;
  profile: ProductProfile;
  expiration: string | undefined;
}

/** The rankings of a month on the last trading day. */
export function MonthRankings({ kind, profile, expiration, ...rest }: RankingsProps) {
  const isOption = kind === 'option';
  const query = useQuery(
    isOption ? seatQueries.optionPositionProducts() : seatQueries.futurePositionProducts(),
  );
  const { productUnd } = profile;
  const ownCode = isOption ? profile.productOpt : productUnd;
  return (
    <QueryStateBoundary
      query={query}
      isEmpty={({ products }) => products.length === 0}
      loadingFallback={rest.loadingFallback}
      overlayOnRefetch={false}
    >
      {({ products, last_trading_day: day }) => {
        // Comes before the lookups, since the position code cannot be found without a month.
        if (!expiration)
          return <EmptyDataState title="未选择到期月" description="请选择轻量图中的期权到期月份。" />;
        // An option may be listed under its own code or under that of its underlying, and the
        // first match in the list counts. For a future both codes are the same.
        const listed = products.find(({ product }) => product === ownCode || product === productUnd);
        const { product, month } = MISSING[kind];
        if (!listed)
          return <EmptyDataState title={product.title} description={`${ownCode} ${product.reason}`} />;
        // Searches with the code that the list uses, which for an option may differ from
        // `ownCode`.
        const code = findPositionCode(listed.codes, listed.product, expiration);
        if (!code)
          return (
            <EmptyDataState title={month.title} description={`${ownCode} ${expiration} ${month.reason}`} />
          );
        // `rest` still holds the direction, beside the look.
        return <Details {...rest} kind={kind} product={listed.product} code={code} day={day} />;
      }}
    </QueryStateBoundary>
  );
}

/** What is said of a product or a month that is not ranked, behind its code. */
const MISSING = {
  option: {
    product: { title: '当前品种暂无持仓排名', reason: '未出现在期权持仓排名产品列表中。' },
    month: { title: '当前到期月暂无持仓排名数据', reason: '暂无可用持仓排名。' },
  },
  future: {
    product: { title: '当前品种暂无席位持仓排名', reason: '未出现在席位持仓排名产品列表中。' },
    month: { title: '当前到期月暂无席位持仓排名数据', reason: '暂无可用期货合约。' },
  },
} as const;

interface DetailsProps extends RankingsLook {
  kind: RankedKind;
  direction: Direction;
  product: string;
  code: string;
  day: PositionRankProductList['last_trading_day'];
}

function Details({
  kind,
  direction,
  product,
  code,
  day,
  chartContainerClassName,
  loadingFallback,
  overlayOnRefetch = true,
}: DetailsProps) {
  // Only options are asked for by direction, so a switch between calls and puts leaves the query
  // for futures as it is.
  const asked = { product, code, day };
  const query = useQuery(
    kind === 'option'
      ? seatQueries.optionPositionDetails({ ...asked, direction })
      : seatQueries.futurePositionDetails(asked),
  );
  return (
    <QueryStateBoundary
      query={query}
      isEmpty={() => false}
      loadingFallback={loadingFallback}
      overlayOnRefetch={overlayOnRefetch}
    >
      {(details) => (
        <SeatRankings details={details} compact chartContainerClassName={chartContainerClassName} />
      )}
    </QueryStateBoundary>
  );
}
