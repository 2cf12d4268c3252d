import { StarIcon } from 'lucide-react';
import { getColorByParsedNumberSign } from '@/shared-core/format/sign-colors';
import { cn } from '@/ui/cn';
import { isSecondHalf } from '@/ui/double-click';
import { LineSvg } from '../../../ground/figures/sparkline/LineSvg';
import { SectorIcon } from '../../../ground/icons/SectorIcon';
import type { MarketRow } from '../data/live-market';
import { usePreviewSeries } from '../data/PreviewSeries';
import { useRealtimeField } from '../data/RealtimeField';
import { useMarketTableUi } from './table-context';

export function WatchStarCell({ record }: { record: MarketRow }) {
  const { isWatched, isWatchPending, onToggleWatch } = useMarketTableUi();
  const watched = isWatched(record);
  const isPending = isWatchPending(record);
  const title = watched ? '取消自选' : '加入自选';
  return (
    <button
      type="button"
      title={title}
      aria-label={title}
      aria-pressed={watched}
      // A disabled one would lose the focus.
      aria-disabled={isPending}
      onClick={(event) => {
        event.stopPropagation();
        if (!isPending && !isSecondHalf(event)) onToggleWatch(record);
      }}
      className="-ml-1 flex size-7 items-center justify-center rounded-md text-muted-foreground hover:bg-secondary hover:text-foreground aria-disabled:opacity-50"
    >
      <StarIcon
        className={cn('size-4', watched && 'fill-(--zent-notice-warning) text-(--zent-notice-warning)')}
      />
    </button>
  );
}

export function ProductAliasCell({ row }: { row: MarketRow }) {
  const { onOpenChart } = useMarketTableUi();
  return (
    <button
      type="button"
      onClick={(event) => {
        event.stopPropagation();
        onOpenChart(row);
      }}
      className="group/product flex w-full min-w-0 items-center gap-2 text-left"
    >
      <SectorIcon sector={row.sector} size={22} alt="品种" />
      <span className="min-w-0">
        <span className="flex items-center gap-1">
          <span className="truncate text-sm leading-4.5 group-hover/product:underline">
            {row.product_alias}
          </span>
          {row.is_overseas === 1 && (
            <span className="rounded-xs bg-primary-soft px-1 text-2xs leading-3.5 text-primary-ink">外</span>
          )}
        </span>
        <span className="block truncate text-2xs leading-3.5 text-muted-foreground">
          {row.prodUnd}
          {row.exp?.slice(2)}
        </span>
      </span>
    </button>
  );
}

const LINE_WIDTH = 120;
const CELL_HEIGHT = 40;
const TIMES_HEIGHT = 14;

/** The day's prices and volatilities; grey until they are there. */
export function ChartPreviewCell({ record }: { record: MarketRow }) {
  const { prices, volatilities } = usePreviewSeries(record);
  const change = useRealtimeField(record.product, 'ctn', record.ctn);
  return (
    <div
      data-preview-state={prices.length > 1 ? 'ready' : 'loading'}
      data-preview-points={prices.length}
      style={{ width: LINE_WIDTH, height: CELL_HEIGHT }}
    >
      {prices.length === 0 ? (
        <div className="size-full animate-pulse rounded-sm bg-secondary motion-reduce:animate-none" />
      ) : (
        <LineSvg
          data={prices}
          indicatorData={volatilities}
          width={LINE_WIDTH}
          height={CELL_HEIGHT - TIMES_HEIGHT}
          lineColor={getColorByParsedNumberSign(change)}
          indicatorColor="var(--zent-purple)"
        />
      )}
    </div>
  );
}
