import { StarIcon } from 'lucide-react';
import { useMemo, useState } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { spreadsApi } from '@/http/spreads/spreads-api';
import type { CalendarSpreadRow } from '@/http/spreads/spreads-contract';
import { Button } from '@/ui/Button';
import { trackGexSpreadsActivated } from '../../../ground/session/page-events';
import { monthRelation } from '../../../shared/spread-matrix/rules/spread-texts';
import { useSameSnapshot } from '../../../shared/spread-matrix/use-same-snapshot';
import { useSpreadPolling } from '../../../shared/spread-matrix/use-spread-polling';
import { CalendarDetail } from '../../../shared/spread-matrix/views/CalendarDetail';
import { DetailSplit } from '../detail/DetailSplit';
import { WithDensity } from '../detail/WithDensity';
import { SpreadFreshness } from '../freshness/SpreadFreshness';
import { SpreadPollFrame } from '../freshness/SpreadPollFrame';
import { CalendarCloud } from './CalendarCloud';
import { ALL_CALENDAR_SPREADS, CalendarFilters } from './CalendarFilters';
import { BackToOverview, CalendarMatrix } from './CalendarMatrix';
import type { Watchlist } from './use-watchlist';

const NO_ROWS: readonly CalendarSpreadRow[] = [];

/** The spreads of each product: all of them, or one product's as a table, and one in detail. */
export function CalendarViews({ watchlist }: { watchlist: Watchlist }) {
  const [filters, setFilters] = useState(ALL_CALENDAR_SPREADS);
  const [prefersCore, setPrefersCore] = useState(true);
  const [focus, setFocus] = useState<CalendarSpreadRow>();
  const [picked, setPicked] = useState<CalendarSpreadRow>();

  const { watchOnly, setWatchOnly, watchSet, toggleWatch } = watchlist;
  // A product's table has them all: what was marked there may be none of the common ones.
  const core = prefersCore && !watchOnly;
  const chooseCore = (next: boolean) => {
    setPrefersCore(next);
    if (next) setWatchOnly(false);
  };

  const productId = focus?.product_id ?? '';
  const cloud = useSpreadPolling(
    `calendar-cloud:${core ? 'core' : 'every'}`,
    (signal) => spreadsApi.calendarCloud(core, signal),
    !focus,
    true,
  );
  const board = useSpreadPolling(focus && `calendar-matrix:${productId}`, (signal) =>
    spreadsApi.calendarBoard(productId, false, signal),
  );
  const list = focus ? board : cloud;
  const rows = list.data?.items ?? NO_ROWS;
  // What is picked is the spread; its year is that of its present row.
  const selected = picked && (rows.find(({ family_id: id }) => id === picked.family_id) ?? picked);
  const { family_id: family = '', selected_year: year } = selected ?? {};
  const detail = useSpreadPolling(selected && `calendar-detail:${family}:${year}`, (signal) =>
    spreadsApi.calendarDetail(family, year, signal),
  );
  useSameSnapshot(list, detail);

  const select = (row: CalendarSpreadRow) => {
    setPicked(row);
    trackGexSpreadsActivated('detail_open');
  };
  const openMatrix = (row: CalendarSpreadRow) => {
    setFocus(row);
    trackGexSpreadsActivated('open_matrix');
  };
  const closeMatrix = () => setFocus(undefined);
  const reset = () => {
    setFilters(ALL_CALENDAR_SPREADS);
    setPrefersCore(false);
    setWatchOnly(false);
  };
  const choice = useMemo(() => ({ ...filters, watchOnly }), [filters, watchOnly]);
  const isWatched = watchSet.has(family);

  return (
    <DetailSplit
      onClose={() => setPicked(undefined)}
      detail={
        selected && {
          id: family,
          title: (
            <>
              {selected.name} {monthRelation(selected.family.label)}
            </>
          ),
          action: (
            <Button variant="ghost" size="xs" aria-pressed={isWatched} onClick={() => toggleWatch(family)}>
              <StarIcon className={isWatched ? 'fill-current text-warning' : undefined} />
              {isWatched ? '已关注' : '关注'}
            </Button>
          ),
          content: (
            <SpreadPollFrame poll={detail} scope="价差详情" loadingText="正在读取组合与历年对照…">
              {(data) => (
                <WithDensity>
                  {(density) => <CalendarDetail data={data} overlayDensity={density} />}
                </WithDensity>
              )}
            </SpreadPollFrame>
          ),
        }
      }
    >
      {focus ? (
        <>
          {!board.data && <BackToOverview onClick={closeMatrix} />}
          <SpreadPollFrame poll={board} scope="月份矩阵" loadingText={`正在读取${focus.name}的月份矩阵…`}>
            {({ items, meta }) => (
              <CalendarMatrix
                name={focus.name}
                rows={items}
                selectedId={selected?.family_id}
                onSelect={select}
                onBack={closeMatrix}
                freshness={
                  <SpreadFreshness meta={meta} lastSuccessAt={board.lastSuccessAt} error={board.error} />
                }
              />
            )}
          </SpreadPollFrame>
        </>
      ) : (
        <>
          <CalendarFilters
            choice={choice}
            onChange={(change) => setFilters((last) => ({ ...last, ...change }))}
            core={core}
            onCore={chooseCore}
            watchlist={watchlist}
            rows={rows}
            poll={cloud}
          />
          <SpreadPollFrame poll={cloud} scope="跨月总览" loadingText="正在读取跨月价差…">
            {({ items }) =>
              items.length > 0 ? (
                <CalendarCloud
                  rows={items}
                  choice={choice}
                  watchSet={watchSet}
                  selected={selected}
                  onSelect={select}
                  onMatrix={openMatrix}
                  onReset={reset}
                />
              ) : (
                <EmptyDataState title="暂无跨月价差" />
              )
            }
          </SpreadPollFrame>
        </>
      )}
    </DetailSplit>
  );
}
