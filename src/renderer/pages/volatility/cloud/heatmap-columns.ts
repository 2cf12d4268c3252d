/*
 * Turns the data of a product into columns that are ready to show, one for each month, with text,
 * colours and frames settled. drawHeatmap can paint them without knowing the market data, and
 * describeColumns puts the same texts into words, so picture and description agree.
 */
import { formatNumber } from '@/shared-core/format/numbers';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import type { CellLook } from '@/ui/rgb';
import { expiriesOf } from '../../../shared/market-parts/smile/expiry-data';
import {
  type CloudColors,
  type Frame,
  getCellBorderStyle,
  getCellColor,
  getSignColor,
  type VolatilityDataType,
} from './colors';
import { DELTA_VALUES, formatDeltaLabel, levelsInOrder } from './delta-levels';
import type { SortDirection } from './settings';
import type { SurfacemapProduct } from './surfacemap-data';

/** How the user wants to see the cells of all products. */
export interface HeatmapView {
  readonly dataType: VolatilityDataType;
  readonly sortDirection: SortDirection;
  readonly showBorders: boolean;
  readonly colors: CloudColors;
}

/**
 * The label is not painted by drawHeatmap; it serves the description.
 */
interface HeatmapCell {
  readonly label: string;
  readonly text: string;
  readonly look: CellLook;
  readonly frame: Frame | undefined;
}

/** One month of a product, from its top to its bottom. */
export interface HeatmapColumn {
  readonly title: string;
  readonly skew: { readonly text: string; readonly color: string };
  readonly cells: readonly HeatmapCell[];
}

/**
 * 0 is a figure and is formatted; only null and undefined become dashes.
 */
const format = (value: number | null | undefined) =>
  value === null || value === undefined ? '--' : formatNumber(value, 2, 2);

/**
 * Rows follow the sort direction: ascending starts with delta 0.2, labelled 20P, descending with
 * 0.8, labelled 20C.
 */
export function heatmapColumns({ data, tdayAverage }: SurfacemapProduct, view: HeatmapView): HeatmapColumn[] {
  const { dataType, sortDirection, showBorders, colors } = view;
  return expiriesOf(data).map(([expiry, month]) => ({
    title: formatYYMM(expiry),
    skew: {
      text: format(month.skew),
      color: month.skew === null ? colors.quietText : getSignColor(month.skew, colors),
    },
    cells: levelsInOrder(sortDirection).map((level) => {
      // A level is a place in DELTA_VALUES, in the volatility lists and in svalphaT alike. Turning
      // the order round therefore keeps each value with its own label and frame. A missing entry
      // gives dashes in the disabled look.
      const value = (dataType === 'tday' ? month.theovol_tday : month.theovol_diff)[level];
      // A month that is not ready keeps its figures and loses only their colours.
      return {
        label: formatDeltaLabel(DELTA_VALUES[level] ?? 0),
        text: format(value),
        look: getCellColor(value, dataType, tdayAverage, month.is_ready, colors),
        frame: showBorders ? getCellBorderStyle(month.svalphaT[level], colors) : undefined,
      };
    }),
  }));
}

/** What the picture of the columns says. */
export const describeColumns = (columns: readonly HeatmapColumn[]): string =>
  columns
    .map(({ title, skew, cells }) =>
      [`${title} 偏度 ${skew.text}`, ...cells.map(({ label, text }) => `${label} ${text}`)].join(' '),
    )
    .join('；');
