/** In pixels. Tiles say their size beforehand, so that those outside the view need not be laid out. */
export const GRID_LAYOUT = { labelWidth: 38, expiryWidth: 40, headerHeight: 22, dataRowHeight: 19 } as const;

const TITLE_HEIGHT = 28;
const BORDERS = 2;
/** The skew and seven levels. */
const DATA_ROWS = 8;
/** A product with few months still has a name. */
const LEAST_WIDTH = 200;

export const tileSize = (months: number) => ({
  width: Math.max(LEAST_WIDTH, GRID_LAYOUT.labelWidth + months * GRID_LAYOUT.expiryWidth + BORDERS),
  height: TITLE_HEIGHT + GRID_LAYOUT.headerHeight + DATA_ROWS * GRID_LAYOUT.dataRowHeight + BORDERS,
});
