import type { CSSProperties } from 'react';
import { cn } from '@/ui/cn';
import { type CloudColors, getCtnColor, getSignColor } from './colors';
import { DesktopHint } from './DesktopHint';
import {
  getMinimapLabel,
  getMinimapLabelFontSize,
  MINIMAP_PADDING,
  type MinimapMetrics,
} from './minimap-metrics';
import type { SurfacemapProduct } from './surfacemap-data';
import { type MinimapLayoutItem, useMinimapLayout } from './use-minimap-layout';
import { ViewFrame } from './ViewFrame';
import { formatChange } from './VolatilityProductHeader';

interface Props {
  rows: readonly SurfacemapProduct[];
  /** What scrolls, and what in it holds the tiles. */
  area: HTMLElement;
  tiles: HTMLElement;
  colors: CloudColors;
}

/** All tiles on a small map, coloured by the change of their product's price. */
export function MinimapOverlay({ rows, area, tiles, colors }: Props) {
  const layout = useMinimapLayout(rows, tiles);
  if (!layout) return null;
  const { metrics, items } = layout;
  const center = ({ left, top, width, height }: MinimapLayoutItem) =>
    area.scrollTo({
      left: left + (width - area.clientWidth) / 2,
      top: top + (height - area.clientHeight) / 2,
    });
  return (
    <nav
      aria-label="缩略图"
      className="absolute right-16 bottom-4 z-10 box-content overflow-hidden rounded-lg border-2 bg-(--cloud-map-ground)/90 shadow-float"
      style={{ width: metrics.totalWidth, height: metrics.totalHeight }}
    >
      {items.map((item) => (
        <MinimapProductTile
          key={item.row.sector + item.row.product}
          item={item}
          metrics={metrics}
          colors={colors}
          onClick={() => center(item)}
        />
      ))}
      <ViewFrame area={area} metrics={metrics} isDark={colors.isDark} />
    </nav>
  );
}

interface TileProps {
  item: MinimapLayoutItem;
  metrics: MinimapMetrics;
  colors: CloudColors;
  onClick: () => void;
}

const accentOf = (sector: string) => `var(--sector-${sector.toLowerCase()}, var(--sector-other))`;

function MinimapProductTile({ item, metrics, colors, onClick }: TileProps) {
  const { row, left, top } = item;
  const { ctn, isFirstInSector, productAlias: name } = row;
  const width = Math.max(item.width * metrics.scaleX, 28);
  const style: CSSProperties = {
    left: MINIMAP_PADDING + left * metrics.scaleX,
    top: MINIMAP_PADDING + top * metrics.scaleY,
    width,
    height: Math.max(item.height * metrics.scaleY, 16),
    fontSize: getMinimapLabelFontSize(width),
    ...getCtnColor(ctn, colors),
    ...(isFirstInSector && {
      borderColor: accentOf(row.sector),
      boxShadow: `inset 0 2px ${accentOf(row.sector)}`,
    }),
  };
  const hint = (
    <>
      <p className="font-semibold">{name}</p>
      <p className="text-muted-foreground">{row.prodUnd || row.product}</p>
      {ctn !== null && <p style={{ color: getSignColor(ctn, colors) }}>涨幅: {formatChange(ctn)}</p>}
    </>
  );
  return (
    <DesktopHint hint={hint} side="top" delay={300}>
      <button
        type="button"
        aria-label={`转到 ${name}`}
        onClick={onClick}
        style={style}
        className={cn(
          'absolute overflow-hidden border px-px text-center leading-none whitespace-nowrap',
          !isFirstInSector && 'border-(--sector-other)/30',
        )}
      >
        {getMinimapLabel(name)}
      </button>
    </DesktopHint>
  );
}
