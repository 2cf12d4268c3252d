import { lazy, Suspense, useCallback, useEffect, useState } from 'react';
import { watchPixelRatio } from '@/charts/surface/pixel-ratio';
import { Loading } from '@/components/query-state/Loading';
import { findProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import { DetailSurface } from './DetailSurface';
import { isSurfacemapDragging, startDragScroll } from './drag-scroll';
import type { HeatmapView } from './heatmap-columns';
import { MinimapOverlay } from './MinimapOverlay';
import type { SurfacemapProduct } from './surfacemap-data';
import { type DetailKind, VolatilityGrid } from './VolatilityGrid';

/** The chart library is large: it comes with the first click on a tile. */
const ChangePanel = lazy(async () => ({ default: (await import('./ChangePanel')).ChangePanel }));
const VolatilityPanel = lazy(async () => ({ default: (await import('./VolatilityPanel')).VolatilityPanel }));

interface Detail {
  readonly kind: DetailKind;
  readonly key: string;
  readonly trigger: HTMLElement;
}

interface Props extends HeatmapView {
  rows: readonly SurfacemapProduct[];
  profiles: readonly ProductProfile[];
  showMinimap: boolean;
  onOpenChart: (productUnd: string, expiry: string) => void;
}

const keyOf = ({ sector, product }: SurfacemapProduct) => `${sector}-${product}`;

/** The tiles of all products on a ground that can be pulled about, and what a click on one of them shows. */
export function SurfacemapChart({ rows, profiles, showMinimap, onOpenChart, ...view }: Props) {
  const [area, setArea] = useState<HTMLDivElement | null>(null);
  const [tiles, setTiles] = useState<HTMLDivElement | null>(null);
  const [detail, setDetail] = useState<Detail | null>(null);
  useEffect(() => (area ? startDragScroll(area, () => setDetail(null)) : undefined), [area]);

  const [pixelRatio, setPixelRatio] = useState(1);
  useEffect(() => (area ? watchPixelRatio(area, setPixelRatio) : undefined), [area]);

  const toggleDetail = useCallback((kind: DetailKind, row: SurfacemapProduct, trigger: HTMLElement) => {
    if (isSurfacemapDragging()) return;
    const next = { kind, key: keyOf(row), trigger };
    setDetail((open) => (open?.kind === kind && open.key === next.key ? null : next));
  }, []);

  const shown = detail && rows.find((row) => keyOf(row) === detail.key);
  return (
    <>
      <div
        ref={setArea}
        data-cloud=""
        className="absolute inset-0 cursor-grab overflow-auto select-none active:cursor-grabbing"
      >
        {/* The last tile can be brought above the round buttons. */}
        <div
          ref={setTiles}
          className="relative flex min-h-full flex-wrap content-start items-start gap-1 p-1 pb-38"
        >
          {rows.map((row) => {
            const key = keyOf(row);
            return (
              <VolatilityGrid
                key={key}
                row={row}
                openDetail={detail?.key === key ? detail.kind : undefined}
                onDetail={toggleDetail}
                onOpenChart={onOpenChart}
                pixelRatio={pixelRatio}
                {...view}
              />
            );
          })}
        </div>
      </div>
      {showMinimap && area && tiles && (
        <MinimapOverlay rows={rows} area={area} tiles={tiles} colors={view.colors} />
      )}
      {shown && (
        <DetailSurface
          key={detail.kind + detail.key}
          kind={detail.kind}
          trigger={detail.trigger}
          // The click that closes it may have opened the next one.
          onClose={() => setDetail((open) => (open === detail ? null : open))}
        >
          <Suspense fallback={<Loading />}>
            <DetailPanel kind={detail.kind} row={shown} profiles={profiles} />
          </Suspense>
        </DetailSurface>
      )}
    </>
  );
}

interface PanelProps {
  kind: DetailKind;
  row: SurfacemapProduct;
  profiles: readonly ProductProfile[];
}

function DetailPanel({ kind, row, profiles }: PanelProps) {
  const product = {
    productUnd: row.prodUnd || row.product,
    profile: findProductProfile(profiles, row.product),
  };
  const { exp: expiry } = row;
  if (kind === 'change') return <ChangePanel {...product} expiry={expiry} />;
  return <VolatilityPanel {...product} name={row.productAlias} product={row.product} expiry={expiry} />;
}
