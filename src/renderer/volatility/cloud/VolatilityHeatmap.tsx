/*
 * Draws one product as a grid: a line of months, the row names, then a column of cells for each
 * month that has data. The view's settings pass unchanged from the outer component to each column,
 * which picks the values, colours and frames. Row names and cells are separate columns that line
 * up only through equal heights and the same order of levels.
 */
import { formatNumber } from '@/shared-core/format/numbers';
import {
  type CloudColors,
  getCellBorder,
  getCellColor,
  getSkewColor,
  type VolatilityDataType,
} from './colors';
import { levelsInOrder } from './delta-levels';
import { HeatmapLabels } from './HeatmapLabels';
import type { SortDirection } from './settings';
import type { SurfacemapExpiryData } from './surfacemap-data';

/** How the user wants to see the cells of all products. */
export interface HeatmapView {
  readonly dataType: VolatilityDataType;
  readonly sortDirection: SortDirection;
  readonly showBorders: boolean;
  readonly colors: CloudColors;
}

interface Props extends HeatmapView {
  expiries: readonly string[];
  /**
   * Keyed by the same strings as the expiries; a month without an entry draws no cells.
   */
  data: Readonly<Record<string, SurfacemapExpiryData>>;
  /**
   * The middle of the colour scale for today's volatilities; changes are coloured without it.
   */
  average: number;
}

/**
 * Only a missing value becomes dashes; 0 is a figure and is formatted.
 */
const format = (value: number | null | undefined) =>
  value === null || value === undefined ? '--' : formatNumber(value, 2, 2);

/** A product's volatilities: a column for every month, a row for every delta. */
export const VolatilityHeatmap = ({ expiries, data, ...view }: Props) => (
  <div className="text-2xs leading-4.75 tabular-nums">
    <div className="ml-9.5 flex h-5.5 items-center text-muted-foreground">
      {expiries.map((expiry) => (
        <div key={expiry} className="w-10 text-center">
          {expiry.replace(/^20/, '')}
        </div>
      ))}
    </div>
    <div className="flex">
      <HeatmapLabels direction={view.sortDirection} />
      {expiries.map((expiry) => data[expiry] && <MonthCells key={expiry} month={data[expiry]} {...view} />)}
    </div>
  </div>
);

type MonthProps = Omit<Props, 'expiries' | 'data'> & { month: SurfacemapExpiryData };

function MonthCells({ month, dataType, sortDirection, showBorders, colors, average }: MonthProps) {
  // One choice for the whole column; the skew above the cells is the same in both views.
  const values = dataType === 'tday' ? month.theovol_tday : month.theovol_diff;
  return (
    <div className="w-10 text-center">
      <div className="h-4.75" style={month.skew === null ? undefined : { color: getSkewColor(month.skew) }}>
        {format(month.skew)}
      </div>
      {levelsInOrder(sortDirection).map((level) => {
        const value = values[level];
        // A month that isn't ready takes the disabled look, but its figures are still written.
        const look = getCellColor(value, dataType, average, month.is_ready, colors);
        const boxShadow = showBorders ? getCellBorder(month.svalphaT[level], colors.isDark) : undefined;
        return (
          <div key={level} className="h-4.75" style={{ ...look, boxShadow }}>
            {format(value)}
          </div>
        );
      })}
    </div>
  );
}
