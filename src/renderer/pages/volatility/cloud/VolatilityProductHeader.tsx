/*
 * Draws the head line of a product's tile: sector, name, main month and the change as a coloured
 * pill. It keeps no state; everything follows from the row, the colours and the border setting.
 * With an underlying the name is a button that opens the chart, otherwise it is plain text.
 */
import { Badge } from '@/components/Badge';
import { formatNumber } from '@/shared-core/format/numbers';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { SectorIcon } from '../../../ground/icons/SectorIcon';
import { type CloudColors, getCtnBorderStyle, getSignColor } from './colors';
import type { SurfacemapProduct } from './surfacemap-data';

interface Props {
  row: SurfacemapProduct;
  showBorders: boolean;
  colors: CloudColors;
  onOpenChart: (productUnd: string, expiry: string) => void;
}

/** 0.05 → 5.00% */
export const formatChange = (ctn: number): string => `${formatNumber(ctn * 100, 2, 2)}%`;

/**
 * The name carries data-no-drag in both forms, so a press on it does not start the pull of
 * startDragScroll.
 */
export function VolatilityProductHeader({ row, showBorders, colors, onOpenChart }: Props) {
  const { sector, ctn, prodUnd, productAlias: name } = row;
  const month = formatYYMM(row.exp);
  // The ring follows the momentum, not the change in the pill, so the two may differ in colour. A
  // momentum of 0.15 gives 1.5px; 0 or null gives no ring. As an inset shadow it takes no room in
  // the layout.
  const frame = showBorders ? getCtnBorderStyle(row.frontfwd_mom, colors) : undefined;
  return (
    <header className="flex h-7 items-center gap-1 px-1">
      <span title={row.sectorAlias} className="shrink-0">
        <SectorIcon sector={sector} size={14} />
      </span>
      {prodUnd ? (
        <button
          type="button"
          data-no-drag=""
          className="truncate font-semibold hover:underline"
          onClick={(event) => {
            // Keeps the click from handlers on the elements around the header.
            event.stopPropagation();
            onOpenChart(prodUnd, row.exp);
          }}
        >
          {name}
        </button>
      ) : (
        <span data-no-drag="" className="truncate font-semibold">
          {name}
        </span>
      )}
      {row.isOverseas && <Badge variant="outline">外</Badge>}
      <span className="shrink-0 rounded-sm bg-muted px-1 text-2xs text-muted-foreground">主 {month}</span>
      {ctn ? (
        <button
          type="button"
          aria-label={`${name} 分时图`}
          className="ml-auto h-5.5 shrink-0 rounded-full bg-muted px-2 text-2xs tabular-nums hover:bg-accent"
          style={{
            color: getSignColor(ctn, colors),
            boxShadow: frame && `inset 0 0 0 ${frame.width}px ${frame.color}`,
          }}
        >
          {formatChange(ctn)}
        </button>
      ) : (
        <span className="ml-auto shrink-0 text-2xs text-muted-foreground">{month} --</span>
      )}
    </header>
  );
}
