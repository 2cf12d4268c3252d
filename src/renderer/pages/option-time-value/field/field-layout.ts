/** Room for the products' names, and at the right edge. */
export const FIELD_LEFT = 80;
export const FIELD_RIGHT = 16;

export const rowHeightOf = (rows: number) => (rows < 6 ? 56 : 28);
