import { QuadrantFrame } from '../../../shared/market-parts/quadrant/QuadrantFrame';
import { StatLine } from '../../../shared/market-parts/quadrant/StatLine';
import type { MarketRow } from '../data/live-market';
import { buildOverviewSummary, type OverviewSummary } from '../data/overview-summary';
import { useLiveCtaRows } from '../data/use-market-pulse';
import { NearExpiryLegend } from '../header/NearExpiryLegend';
import { GUTTER_DESKTOP } from './chart-description';
import { MarketPanoramaChart } from './MarketPanoramaChart';
import { collectDomain, toPoints } from './points';
import { MARKET_QUADRANTS } from './quadrants';

/** Where every product stands: prices to the left and right, volatilities up and down. */
export default function MarketPanorama({ data }: { data: readonly MarketRow[] }) {
  const rows = useLiveCtaRows(data);
  const points = toPoints(rows);
  return (
    <section className="flex size-full flex-col rounded-lg border bg-card">
      <header className="grid h-9 shrink-0 grid-cols-[1fr_auto_1fr] items-center gap-3 border-b px-3">
        <h2 className="truncate text-sm font-semibold">价波四象限</h2>
        <HeaderStats {...buildOverviewSummary(rows)} />
      </header>
      <div className="min-h-0 flex-1 p-2">
        <QuadrantFrame
          label="价波四象限：涨幅与隐波变化"
          background="market"
          gutter={GUTTER_DESKTOP}
          captions={Object.values(MARKET_QUADRANTS)}
          vertical="隐波变化"
          horizontal="标的涨幅%"
        >
          <MarketPanoramaChart points={points} domain={collectDomain(points)} />
        </QuadrantFrame>
      </div>
    </section>
  );
}

const up = (count: number) => <b className="text-up">{count}</b>;
const down = (count: number) => <b className="text-down">{count}</b>;

const HeaderStats = (summary: OverviewSummary) => (
  <StatLine>
    <span>
      涨 {up(summary.upCount)} · 跌 {down(summary.downCount)}
    </span>
    <span>隐波升 {up(summary.ivUpCount)}</span>
    <span>隐波降 {down(summary.ivDownCount)}</span>
    <span>
      品种 {summary.count} · 板块 {summary.sectorCount}
    </span>
    {summary.nearExpiryCount > 0 && <NearExpiryLegend count={summary.nearExpiryCount} />}
  </StatLine>
);
