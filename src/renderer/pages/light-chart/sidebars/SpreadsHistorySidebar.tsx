import { type ReactNode, useMemo, useState } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import { spreadsApi } from '@/http/spreads/spreads-api';
import type { CalendarSpreadRow } from '@/http/spreads/spreads-contract';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { deskSpreadProduct, isDeskContract } from '../../../shared/spread-matrix/rules/desk-spreads';
import {
  countExtremes,
  countText,
  referencePercentile,
} from '../../../shared/spread-matrix/rules/position-bands';
import { byMonthPair } from '../../../shared/spread-matrix/rules/spread-texts';
import { useSameSnapshot } from '../../../shared/spread-matrix/use-same-snapshot';
import { type SpreadPollResult, useSpreadPolling } from '../../../shared/spread-matrix/use-spread-polling';
import { CalendarDetail } from '../../../shared/spread-matrix/views/CalendarDetail';
import { MiniProductMatrix } from '../../../shared/spread-matrix/views/MiniProductMatrix';

const NO_ROWS: readonly CalendarSpreadRow[] = [];
const SOURCE_FAILED = '价差来源读取失败';

/** What the months of a product cost against one another, and how that compares with earlier years. */
export function SpreadsHistorySidebar({ activeProfile }: { activeProfile: ProductProfile }) {
  const catalogue = useSpreadPolling('sidebar:calendar-products', spreadsApi.calendarProducts);
  const product = catalogue.data && deskSpreadProduct(catalogue.data.items, activeProfile);
  if (!catalogue.data) {
    return <Waiting poll={catalogue} failure={SOURCE_FAILED} text="读取当前品种价差…" />;
  }
  if (!product) {
    return (
      <EmptyDataState
        title="暂无匹配价差目录"
        description="价差目录未匹配到当前品种与交易所。可打开全页浏览其他组合。"
      />
    );
  }
  return <ProductSpreads key={product.id} productId={product.id} profile={activeProfile} />;
}

function ProductSpreads({ productId, profile }: { productId: string; profile: ProductProfile }) {
  const [selectedId, setSelectedId] = useState<string>();
  const board = useSpreadPolling(`sidebar:calendar-board-core:${productId}`, (signal) =>
    spreadsApi.calendarBoard(productId, true, signal),
  );
  const items = board.data?.items ?? NO_ROWS;
  const tiles = useMemo(
    () => items.filter((row) => referencePercentile(row, false) !== null).sort(byMonthPair),
    [items],
  );
  const selected =
    tiles.find((row) => row.family_id === selectedId) ??
    tiles.find((row) => isDeskContract(row.near_contract, profile, profile.frontMonthExp)) ??
    tiles[0];
  const year = selected?.selected_year;
  const detail = useSpreadPolling(
    selected && `sidebar:calendar-detail:${selected.family_id}:${year ?? 'latest'}`,
    (signal) => spreadsApi.calendarDetail(selected?.family_id ?? '', year, signal),
  );
  useSameSnapshot(board, detail);

  if (!board.data) return <Waiting poll={board} failure={SOURCE_FAILED} text="读取当前品种价差…" />;
  return (
    <div className="flex h-full flex-col gap-2 p-3">
      <header className="flex items-baseline justify-between">
        <h3 className="font-semibold">同品种跨月</h3>
        <span className="text-2xs text-muted-foreground">
          {countText(tiles.length, countExtremes(tiles, false))}
        </span>
      </header>
      <Outdated poll={board} failure={SOURCE_FAILED} />
      {selected ? (
        <>
          <MiniProductMatrix
            items={tiles}
            recent={false}
            availability="all"
            selectedId={selected.family_id}
            onSelect={(row) => setSelectedId(row.family_id)}
          />
          <div className="min-h-0 flex-1">
            <Outdated poll={detail} failure="组合详情读取失败" />
            {detail.data ? (
              <CalendarDetail
                key={`${selected.family_id}:${detail.data.selected_year}`}
                data={detail.data}
                overlayDensity="sidebar"
              />
            ) : (
              <Waiting poll={detail} failure="组合详情读取失败" text="正在读取组合与历年对照…" />
            )}
          </div>
        </>
      ) : (
        <EmptyDataState
          title="暂无可比较组合"
          description="当前品种暂无带历史分位的跨月组合，可打开全页查看。"
        />
      )}
    </div>
  );
}

interface PollProps {
  poll: Pick<SpreadPollResult<unknown>, 'data' | 'error' | 'retry'>;
  /** What is said of an error. */
  failure: string;
}

/** Stands where nothing has been read so far. */
const Waiting = ({ poll, failure, text }: PollProps & { text: string }): ReactNode =>
  poll.error ? (
    <LoadFailed title={failure} error={poll.error} onRetry={poll.retry} className="h-full" />
  ) : (
    <Loading text={text} />
  );

/** Stands above what was read before the error. */
const Outdated = ({ poll, failure }: PollProps): ReactNode =>
  poll.error &&
  poll.data !== undefined && (
    <RetryNotice onRetry={poll.retry} className="mx-0 mt-0 justify-between">
      {failure}：{poll.error}
    </RetryNotice>
  );
