export interface TipCell {
  readonly text: string | number;
  readonly color?: string;
  readonly isStrong?: boolean;
  /** The colour of a dot before the text. */
  readonly dot?: string;
}

type Cell = TipCell | string | number;

const ENTITIES: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
const escaped = (text: string | number) => String(text).replace(/[&<>"]/g, (sign) => ENTITIES[sign]!);

const dotOf = (color: string) =>
  `<i style="display:inline-block;width:7px;height:7px;border-radius:50%;margin-right:5px;background:${color}"></i>`;

function cellMarkup(cell: Cell): string {
  const { text, color, isStrong, dot }: TipCell = typeof cell === 'object' ? cell : { text: cell };
  const style = [color && `color:${color}`, isStrong && 'font-weight:600'].filter(Boolean).join(';');
  return `${dot ? dotOf(dot) : ''}<span${style && ` style="${style}"`}>${escaped(text)}</span>`;
}

/** A line over the whole width: a title, or a heading between rows. */
export const tipTitle = (...cells: readonly Cell[]): string =>
  `<div style="display:flex;justify-content:space-between;gap:12px;font-weight:600">${cells.map(cellMarkup).join('')}</div>`;

/** Rows whose first cells are names and whose others are figures. */
export function tipRows(rows: readonly (readonly Cell[])[]): string {
  if (rows.length === 0) return '';
  const body = rows.map((cells) => {
    const markup = cells.map(
      (cell, index) =>
        `<td style="text-align:${index ? 'right;padding-left:12px' : 'left'}">${cellMarkup(cell)}</td>`,
    );
    return `<tr>${markup.join('')}</tr>`;
  });
  return `<table style="width:100%;border-spacing:0;font-variant-numeric:tabular-nums">${body.join('')}</table>`;
}
