/** In pixels. */
export const GRID_LAYOUT = { labelWidth: 38, expiryWidth: 40, headerHeight: 22, dataRowHeight: 19 } as const;

/** The months, their skews and seven levels. */
export const HEATMAP_HEIGHT = GRID_LAYOUT.headerHeight + 8 * GRID_LAYOUT.dataRowHeight;

const TITLE_HEIGHT = 28;
const BORDERS = 2;
/** A product with few months still has a name. */
const LEAST_WIDTH = 200;

/** Tiles say their size beforehand, so that those outside the view need not be laid out. */
export const tileSize = (months: number) => ({
  width: Math.max(LEAST_WIDTH, GRID_LAYOUT.labelWidth + months * GRID_LAYOUT.expiryWidth + BORDERS),
  height: TITLE_HEIGHT + HEATMAP_HEIGHT + BORDERS,
});
