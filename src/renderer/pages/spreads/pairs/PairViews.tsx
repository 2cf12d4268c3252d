import { useDeferredValue, useMemo, useState } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { spreadsApi } from '@/http/spreads/spreads-api';
import type { IntercommodityPair, IntercommoditySpreadRow } from '@/http/spreads/spreads-contract';
import { Button } from '@/ui/Button';
import { trackGexSpreadsActivated } from '../../../ground/session/page-events';
import { useSameSnapshot } from '../../../shared/spread-matrix/use-same-snapshot';
import { useSpreadPolling } from '../../../shared/spread-matrix/use-spread-polling';
import { EmptyFilterPanel, Segmented } from '../../../shared/spread-matrix/views/filter-parts';
import { SpreadIcon } from '../../../shared/spread-matrix/views/SpreadIcon';
import { DetailSplit } from '../detail/DetailSplit';
import { IntercommodityDetail } from '../detail/IntercommodityDetail';
import { WithDensity } from '../detail/WithDensity';
import { EVERYTHING, FilterSelect, type OverviewChoice, OverviewFilters } from '../filter/OverviewFilters';
import { SpreadPollFrame } from '../freshness/SpreadPollFrame';
import { PairMatrix } from './PairMatrix';
import { type PairFilter, useIntercommodityFilters, yearOf } from './pair-groups';
import { icMonthLong, icPairLabel, pairSector } from './pair-texts';
import { SectorSection } from './SectorSection';

const ALL_PAIR_SPREADS: OverviewChoice & PairFilter = {
  ...EVERYTHING,
  pair: 'all',
  sector: 'all',
  year: 'all',
  month: 'all',
};
const NO_ROWS: readonly IntercommoditySpreadRow[] = [];
const NO_PAIRS: readonly IntercommodityPair[] = [];
const MONTHS = Array.from({ length: 12 }, (_, i) => ({ value: String(i + 1), label: `${i + 1}月` }));

type Surface = 'cards' | 'matrix';

/** The spreads of two products in the same month: by sector, or month against month. */
export function PairViews() {
  const [choice, setChoice] = useState(ALL_PAIR_SPREADS);
  const [surface, setSurface] = useState<Surface>('cards');
  const [collapsed, setCollapsed] = useState<readonly string[]>([]);
  const [focus, setFocus] = useState<{ pair: string | undefined }>({ pair: undefined });
  /** The tile that is marked, and the one whose detail is open: they differ once that is closed. */
  const [marked, setMarked] = useState<string>();
  const [opened, setOpened] = useState<string>();

  const cloud = useSpreadPolling('intercommodity-cloud', spreadsApi.intercommodityCloud);
  const { items: rows = NO_ROWS, pairs = NO_PAIRS } = cloud.data ?? {};
  const target = rows.find((row) => row.family_id === opened);
  const detail = useSpreadPolling(
    target && `intercommodity-detail:${opened}:${target.selected_year}`,
    (signal) => spreadsApi.intercommodityDetail(opened ?? '', target?.selected_year, signal),
  );
  useSameSnapshot(cloud, detail);

  const filter = useDeferredValue(choice);
  // They follow with the filter: what is to be found in the matrix must be there.
  const [shownSurface, shownFocus] = [useDeferredValue(surface), useDeferredValue(focus)];
  const pairMap = useMemo(() => new Map(pairs.map((pair) => [pair.id, pair])), [pairs]);
  const { sectorGroups, sectors } = useIntercommodityFilters(rows, pairs, pairMap, filter);
  const years = useMemo(() => [...new Set(rows.map(yearOf))].sort(), [rows]);

  const change = (next: Partial<typeof choice>) => setChoice((last) => ({ ...last, ...next }));
  const reset = () => setChoice(ALL_PAIR_SPREADS);
  const select = ({ family_id: id }: IntercommoditySpreadRow) => {
    setMarked(id);
    setOpened(id);
    trackGexSpreadsActivated('detail_open');
  };
  const openMatrix = (pairId?: string) => {
    setFocus({ pair: pairId });
    setSurface('matrix');
    trackGexSpreadsActivated('open_matrix');
  };
  const show = (next: Surface) => (next === 'matrix' ? openMatrix() : setSurface(next));
  const toggle = (sector: string) =>
    setCollapsed((last) =>
      last.includes(sector) ? last.filter((other) => other !== sector) : [...last, sector],
    );
  const targetPair = target && pairMap.get(target.pair_id);
  const locateInMatrix = () => {
    if (!targetPair) return;
    reset();
    setCollapsed((last) => last.filter((sector) => sector !== pairSector(targetPair)));
    setMarked(opened);
    setOpened(undefined);
    openMatrix(targetPair.id);
  };

  const shared = {
    recent: filter.recent,
    availability: filter.availability,
    selectedId: marked,
    onSelect: select,
  };
  return (
    <DetailSplit
      onClose={() => setOpened(undefined)}
      detail={
        target &&
        targetPair && {
          id: target.family_id,
          title: `${icPairLabel(targetPair)} ${icMonthLong(target.actual_delivery_month)}`,
          action: (
            <Button variant="ghost" size="xs" onClick={locateInMatrix}>
              <SpreadIcon kind="matrix" />
              在矩阵中定位
            </Button>
          ),
          content: (
            <SpreadPollFrame poll={detail} scope="价差详情" loadingText="正在读取组合与历年对照…">
              {(data) => (
                <WithDensity>
                  {(density) => (
                    <IntercommodityDetail data={data} recent={choice.recent} overlayDensity={density} />
                  )}
                </WithDensity>
              )}
            </SpreadPollFrame>
          ),
        }
      }
    >
      <div className="flex h-full flex-col">
        <OverviewFilters
          choice={choice}
          onChange={change}
          placeholder="品种、代码、合约或交割月"
          rows={rows}
          poll={cloud}
          selects={
            <>
              <Segmented
                aria-label="显示方式"
                value={surface}
                onChange={show}
                options={[
                  { value: 'cards', label: '板块' },
                  { value: 'matrix', label: '月份矩阵' },
                ]}
              />
              <FilterSelect
                label="组合"
                value={choice.pair}
                onChange={(pair) => change({ pair })}
                options={pairs.map((pair) => ({ value: pair.id, label: icPairLabel(pair) }))}
              />
              <FilterSelect
                label="板块"
                value={choice.sector}
                onChange={(sector) => change({ sector })}
                options={sectors}
              />
              <FilterSelect
                label="年份"
                value={choice.year}
                onChange={(year) => change({ year })}
                options={years}
              />
              <FilterSelect
                label="月份"
                value={choice.month}
                onChange={(month) => change({ month })}
                options={MONTHS}
              />
            </>
          }
        />
        <SpreadPollFrame poll={cloud} scope="跨品种总览" loadingText="正在读取跨品种价差…">
          {({ items }) => {
            if (items.length === 0) return <EmptyDataState title="暂无跨品种价差" />;
            if (sectorGroups.length === 0) {
              return (
                <EmptyFilterPanel
                  icon={<SpreadIcon kind="matrix" />}
                  title="没有符合条件的价差"
                  description="换一个组合、交割月，或清除筛选后查看全部组合。"
                  onReset={reset}
                />
              );
            }
            if (shownSurface === 'matrix') {
              return (
                <div className="min-h-80 flex-1">
                  <PairMatrix {...shared} sectors={sectorGroups} rows={items} focus={shownFocus} />
                </div>
              );
            }
            return (
              <div className="@container grid gap-3">
                {sectorGroups.map((sector) => (
                  <SectorSection
                    key={sector.name}
                    {...shared}
                    sector={sector}
                    isCollapsed={collapsed.includes(sector.name)}
                    onToggle={() => toggle(sector.name)}
                    onMatrix={openMatrix}
                  />
                ))}
              </div>
            );
          }}
        </SpreadPollFrame>
      </div>
    </DetailSplit>
  );
}
