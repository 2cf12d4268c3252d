import { useMemo } from 'react';
import { useElementSize } from '@/components/use-element-size';
import { buildMarketRankingData } from '@/http/market/ctamap';
import { cn } from '@/ui/cn';
import type { MarketRow } from '../data/live-market';
import { buildOverviewSummary } from '../data/overview-summary';
import { useLiveCtaRows } from '../data/use-market-pulse';
import { MarketOptionRankingCard } from './MarketOptionRankingCard';
import { MarketOverviewCard } from './MarketOverviewCard';
import { RankingCard, type RankingPage } from './RankingCard';
import { nameColumn, PREMIUM_COLUMNS, VOLATILITY_COLUMNS } from './ranking-columns';

const UP = 'var(--zent-red)';
const DOWN = 'var(--zent-green)';

interface Props {
  /** What the tabs let through: the rankings. */
  filteredData: readonly MarketRow[];
  /** What the table shows: the overview. */
  tableRows: readonly MarketRow[];
  onOpenChart: (row: MarketRow) => void;
  onOpenPanorama: () => void;
  isPanoramaView: boolean;
}

const rowKey = (row: MarketRow) => row.product;

const FOUR_CARDS = 1500;

/** The cards above the table: as many in a line as have room at the page's zoom. */
export function MarketHeaderDesktop({ filteredData, tableRows, onOpenChart, ...panorama }: Props) {
  const [box, size] = useElementSize<HTMLDivElement>();
  const hasRoomForFour = size !== undefined && size.width >= FOUR_CARDS;
  return (
    <div ref={box} className="@container">
      <div
        className={cn('grid gap-2.5 @xl:grid-cols-2 @4xl:grid-cols-3', hasRoomForFour && '@4xl:grid-cols-4')}
      >
        <div className="flex flex-col *:flex-1 @xl:col-span-2 @4xl:col-span-1">
          <LiveOverview rows={tableRows} {...panorama} />
        </div>
        <LiveRankings rows={filteredData} onOpenChart={onOpenChart} />
        {hasRoomForFour && <MarketOptionRankingCard />}
      </div>
    </div>
  );
}

function LiveOverview({
  rows,
  ...panorama
}: { rows: readonly MarketRow[] } & Pick<Props, 'onOpenPanorama' | 'isPanoramaView'>) {
  return <MarketOverviewCard summary={buildOverviewSummary(useLiveCtaRows(rows))} {...panorama} />;
}

function LiveRankings({ rows, onOpenChart }: { rows: readonly MarketRow[] } & Pick<Props, 'onOpenChart'>) {
  const { topAtmvs, bottomAtmvs, topCarries, bottomCarries } = buildMarketRankingData(useLiveCtaRows(rows));
  const columns = useMemo(() => {
    const name = nameColumn(onOpenChart);
    return { volatility: [name, ...VOLATILITY_COLUMNS], premium: [name, ...PREMIUM_COLUMNS] };
  }, [onOpenChart]);
  const volatility = { title: '隐波最大', columns: columns.volatility };
  const premium = { title: '波动率溢价', columns: columns.premium };
  const cards: RankingPage<MarketRow>[][] = [
    [
      { ...volatility, coloredText: '上升', titleColor: UP, data: topAtmvs },
      { ...volatility, coloredText: '下降', titleColor: DOWN, data: bottomAtmvs },
    ],
    [
      { ...premium, coloredText: '最高', titleColor: UP, data: topCarries },
      { ...premium, coloredText: '最低', titleColor: DOWN, data: bottomCarries },
    ],
  ];
  return cards.map((pages) => (
    <RankingCard key={pages[0]?.title} pages={pages} onOpenChart={onOpenChart} getRowKey={rowKey} />
  ));
}
