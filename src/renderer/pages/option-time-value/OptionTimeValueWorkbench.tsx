/*
 * Runs the page on how option prices lose time value: it loads a heatmap for the chosen metric,
 * side and scope, narrows it by exchange and search, and shows the field, a month picker and the
 * details of one month. Loaded data passes through useLatestHeatmap, so what is on screen can
 * belong to an earlier choice than the filters do; the page compares the two before it labels or
 * draws anything. Filters and stake are held here and handed down, and the children report changes
 * back through callbacks.
 */
import { useQuery } from '@tanstack/react-query';
import { RefreshCwIcon } from 'lucide-react';
import { useCallback, useDeferredValue, useMemo, useState } from 'react';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { useTimeNow } from '@/components/values/use-time-now';
import type { TimeValueMeta, TimeValuePoint, TimeValueSummary } from '@/http/time-value/time-value-contract';
import { timeValueQueries } from '@/http/time-value/time-value-queries';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import { trackGexTimeValueActivated } from '../../ground/session/page-events';
import { FilterBar, type Filters, INITIAL_FILTERS } from './FilterBar';
import { LiquidField } from './field/LiquidField';
import { TimeValueHelp } from './help/TimeValueHelp';
import { MonthInspector } from './inspector/MonthInspector';
import { INITIAL_STAKE } from './inspector/ReferenceTable';
import { marketStatus } from './model/market-status';
import { formatCount, formatMoney, formatTime } from './model/texts';
import { useLatestHeatmap } from './model/use-latest-heatmap';
import { useSelectedMonth } from './model/use-selected-month';

/**
 * One shared array, because a new [] on each render would make the useMemo that filters the points
 * run every time while nothing is loaded.
 */
const NO_POINTS: readonly TimeValuePoint[] = [];

/**
 * The clock hook sits in this small component so that its updates redraw the badge and not the
 * whole page. The status gets the age of the data, now minus loadedAt.
 */
const MarketStatus = ({ meta, loadedAt }: { meta: TimeValueMeta | undefined; loadedAt: number }) => (
  <span role="status" className="rounded-full border px-2 py-0.5 text-[11px] text-muted-foreground">
    {marketStatus(meta, useTimeNow() - loadedAt)}
  </span>
);

/**
 * These figures come from the heatmap's own summary and cover the whole market; exchange and
 * search do not change them.
 */
const MarketSummary = ({ summary }: { summary: TimeValueSummary }) => {
  // The label of each pair doubles as its React key, so no two may be the same.
  const figures = [
    [formatCount(summary.variety_count), '品种'],
    [formatCount(summary.series_count), '到期系列'],
    [formatCount(summary.coverage.known_contracts), '可观测合约'],
    [formatCount(summary.coverage.eligible_contracts), '通过严格报价检查'],
  ] as const;
  return (
    <div className="flex flex-wrap items-baseline gap-x-5 gap-y-1 rounded-md border bg-card px-3 py-2">
      {figures.map(([value, label]) => (
        <span key={label}>
          <b className="text-sm tabular-nums">{value}</b>{' '}
          <span className="text-muted-foreground">{label}</span>
        </span>
      ))}
      <span className="ml-auto">
        持仓时间价值合计 <b className="tabular-nums">¥{formatMoney(summary.metrics.time_value_cny)}</b>
      </span>
      <span className="text-muted-foreground">行情时点 {formatTime(summary.observation_range.max)}</span>
    </div>
  );
};

/** How much of the options' prices melts with time: the whole market, then one month, then one contract. */
export function OptionTimeValueWorkbench() {
  const [filters, setFilters] = useState(INITIAL_FILTERS);
  // Kept up here because MonthInspector is mounted anew for each month and range; a stake held
  // inside it would be lost with every pick.
  const [stake, setStake] = useState(INITIAL_STAKE);
  const { metric, side, scope, exchange } = filters;
  // isFormer below compares ranges by identity, so this object may change just when side or scope
  // does. Without the memo, equal ranges could pass for different ones.
  const range = useMemo(() => ({ cp: side, scope }), [side, scope]);
  // Exchange and search are left out of the query on purpose of its key: they filter in the
  // browser, and typing loads nothing.
  const query = useMemo(() => timeValueQueries.heatmap(metric, range), [metric, range]);
  const { data: field, error, isFetching, dataUpdatedAt, refetch } = useQuery(query);
  // A stable function that drops the promise, so it can serve directly as a click or retry
  // handler.
  const refresh = useCallback(() => void refetch(), [refetch]);
  const latest = useLatestHeatmap(field, { range, metric }, dataUpdatedAt);
  const { heatmap, snapshot, loadedAt } = latest;
  // The range that the heatmap on screen belongs to. With nothing loaded yet it falls back to the
  // chosen range, which makes isFormer false.
  const shownRange = latest.range ?? range;
  const isFormer = shownRange !== range;

  // The input shows each keystroke at once while the filtered list may lag behind. After trimming,
  // a search of spaces is empty and matches everything.
  const search = useDeferredValue(filters.search).trim().toLowerCase();
  const points = heatmap?.points ?? NO_POINTS;
  // Both sides are compared in lower case, so M2609 finds the series m2609. Name, symbol and
  // series are joined by spaces, which lets one search run across them, such as a name followed by
  // the start of a symbol.
  const visible = useMemo(
    () =>
      points.filter(
        (point) =>
          (exchange === 'all' || point.exchange === exchange) &&
          `${point.name} ${point.symbol} ${point.series}`.toLowerCase().includes(search),
      ),
    [points, exchange, search],
  );
  const month = useSelectedMonth(points, visible);

  // Takes any subset of the filters and merges it into the latest state, so two changes in a row
  // do not overwrite each other.
  const change = (next: Partial<Filters>) => {
    setFilters((current) => ({ ...current, ...next }));
    // Search and exchange are the two filters that change which of the loaded months are visible,
    // so they alone reset this.
    if ('search' in next || 'exchange' in next) month.forgetStandIn();
    // Typing in the search box is not tracked, or every keystroke would send an event. The button
    // that clears the filters passes search and exchange together; the exchange key makes that
    // count as one filter event.
    if ('metric' in next) trackGexTimeValueActivated('metric_changed');
    else if (!('search' in next) || 'exchange' in next) trackGexTimeValueActivated('filter');
  };
  // The field and the drop-down both pick through here, so a month chosen either way is tracked in
  // the same manner.
  const pickMonth = (series: string) => {
    month.pick(series);
    trackGexTimeValueActivated('month_selected');
  };

  // Stands in for absent data in two places: for the whole body while there is no heatmap, and for
  // the field alone while the heatmap at hand has another metric. An error wins over loading and
  // offers a retry.
  const missing = error ? (
    <LoadFailed title="数据暂时不可用" error={error} onRetry={refresh} />
  ) : (
    <Loading text="正在载入期限热场" />
  );

  // A former range and a former metric are handled differently. Figures of a former range stay on
  // screen, and the inspector gets shownRange so that it matches them. Values of another metric
  // are not drawn, because LiquidField would format them as the chosen one; the field gives way to
  // the loading or error view while summary, picker and inspector remain. The inspector's key
  // holds series, side and scope, so a change in one of them starts it afresh.
  return (
    <main className="flex h-full flex-col">
      <header className="flex shrink-0 flex-wrap items-center gap-3 border-b bg-card px-3 py-2">
        <h1 className="text-sm font-semibold">期权时间衰减</h1>
        <p className="text-muted-foreground">期限热场 · 逐档查看时间经过后的理论变化</p>
        <MarketStatus meta={heatmap?.meta} loadedAt={field ? dataUpdatedAt : loadedAt} />
        <span className="ml-auto flex items-center gap-1">
          <TimeValueHelp onOpen={() => trackGexTimeValueActivated('help_opened')} />
          <Button
            variant="ghost"
            size="icon-xs"
            title="刷新"
            aria-label="刷新期权时间衰减"
            disabled={isFetching}
            onClick={refresh}
          >
            <RefreshCwIcon className={cn(isFetching && 'motion-safe:animate-spin')} />
          </Button>
        </span>
      </header>
      <div className="grid min-h-0 flex-1 content-start gap-3 overflow-y-auto p-3 text-xs">
        <FilterBar filters={filters} onChange={change} />
        <p className="text-muted-foreground">
          减少占比＝预计减少的时间价值÷持仓时间价值合计；合计按通过严格报价检查且持仓量可用的合约加权。
          从各合约报价时点起算，固定标的价格、年化波动率与利率，超过到期的部分截断；不是卖方收益率。
        </p>
        {error && (field || isFormer) && (
          <FailedRefreshNotice
            since={isFormer ? loadedAt : dataUpdatedAt}
            isFormer={isFormer}
            onRetry={refresh}
            className="mx-0 mt-0"
          />
        )}
        {!heatmap && missing}
        {heatmap && snapshot && (
          <>
            <MarketSummary summary={heatmap.summary} />
            {(exchange !== 'all' || search) && (
              <p className="text-muted-foreground">
                显示 {new Set(visible.map(({ symbol }) => symbol)).size} 个品种、{visible.length} 个到期系列
                {!isFormer && ' · 上方统计为当前方向与范围的全市场数据'}
              </p>
            )}
            {month.lost && (
              <p role="status" className="text-warning">
                原月份 {month.lost} 已不在列表中，请重新选择。
              </p>
            )}
            {month.shown ? (
              <>
                {latest.metric === metric ? (
                  <LiquidField
                    points={visible}
                    metric={metric}
                    selected={month.shown.series}
                    onSelect={({ series }) => pickMonth(series)}
                  />
                ) : (
                  <div className="grid min-h-80 rounded-md border bg-card">{missing}</div>
                )}
                <Select value={month.shown.series} onValueChange={pickMonth}>
                  <SelectTrigger size="xs" aria-label="选择合约月份">
                    <SelectValue />
                  </SelectTrigger>
                  <SelectContent>
                    {visible.map(({ series, name, value }) => (
                      <SelectItem key={series} value={series}>
                        {name} · {series}
                        {value === null && ' · 暂无加权汇总'}
                      </SelectItem>
                    ))}
                  </SelectContent>
                </Select>
                <MonthInspector
                  key={`${month.shown.series} ${shownRange.cp} ${shownRange.scope}`}
                  point={month.shown}
                  range={shownRange}
                  snapshot={snapshot.snapshot_id}
                  refreshRevision={loadedAt}
                  onRefresh={refresh}
                  stake={stake}
                  onStakeChange={setStake}
                />
              </>
            ) : (
              <div className="grid justify-items-center gap-2 py-10 text-muted-foreground">
                没有匹配的品种或月份
                <Button variant="outline" size="xs" onClick={() => change({ search: '', exchange: 'all' })}>
                  清除筛选
                </Button>
              </div>
            )}
            <footer className="text-[11px] text-muted-foreground">
              理论衰减固定标的价格、年化波动率（IV）
              与利率，不等同实际持仓盈亏。收盘快照沿用报价时点；色面平滑不产生新数据。
            </footer>
          </>
        )}
      </div>
    </main>
  );
}
