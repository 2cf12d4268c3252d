import { ChartSplineIcon } from 'lucide-react';
import { memo } from 'react';
import { cn } from '@/ui/cn';
import type { HeatmapView } from './heatmap-columns';
import type { SurfacemapProduct } from './surfacemap-data';
import { tileSize } from './tile-size';
import { VolatilityHeatmap } from './VolatilityHeatmap';
import { VolatilityProductHeader } from './VolatilityProductHeader';

/** What a click on a tile shows: the day of its price, or all its smiles. */
export type DetailKind = 'change' | 'volatility';

interface Props extends HeatmapView {
  row: SurfacemapProduct;
  pixelRatio: number;
  openDetail: DetailKind | undefined;
  onDetail: (kind: DetailKind, row: SurfacemapProduct, trigger: HTMLElement) => void;
  onOpenChart: (productUnd: string, expiry: string) => void;
}

/** One product of the cloud. */
export const VolatilityGrid = memo(function VolatilityGrid({
  row,
  openDetail,
  onDetail,
  onOpenChart,
  ...view
}: Props) {
  const { showBorders, colors } = view;
  const header = (
    <VolatilityProductHeader row={row} showBorders={showBorders} colors={colors} onOpenChart={onOpenChart} />
  );
  return (
    <article
      data-product-id={row.product}
      style={tileSize(Object.keys(row.data).length)}
      // Clipped and not hidden: what is hidden can be scrolled, and would be when a button in it gets the focus.
      className="overflow-clip rounded-md border bg-card [content-visibility:auto]"
    >
      {row.ctn ? (
        // biome-ignore lint/a11y/noStaticElementInteractions: a larger target for the button in it
        // biome-ignore lint/a11y/useKeyWithClickEvents: see above
        <div
          data-no-drag=""
          className={cn('cursor-pointer hover:bg-accent', openDetail === 'change' && 'bg-accent')}
          onClick={(event) => onDetail('change', row, event.currentTarget)}
        >
          {header}
        </div>
      ) : (
        header
      )}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: a larger target for the button in it */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: see above */}
      <div
        data-no-drag=""
        className={cn('relative cursor-pointer', openDetail === 'volatility' && 'bg-muted')}
        onClick={(event) => onDetail('volatility', row, event.currentTarget)}
      >
        <button
          type="button"
          aria-label={`${row.productAlias} 波动率曲线`}
          className="absolute top-0 left-0 z-1 flex h-5.5 w-9.5 items-center justify-center text-muted-foreground hover:text-foreground"
        >
          <ChartSplineIcon className="size-3" aria-hidden="true" />
        </button>
        <VolatilityHeatmap row={row} {...view} />
      </div>
    </article>
  );
});
