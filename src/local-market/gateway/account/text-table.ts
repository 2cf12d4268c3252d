const WIDE = /[\u2e80-\uffef]/u;

/** How many columns of a monospaced font a text takes. */
function widthOf(text: string): number {
  let width = 0;
  for (const letter of text) width += WIDE.test(letter) ? 2 : 1;
  return width;
}

const pad = (text: string, width: number) => ' '.repeat(Math.max(0, width - widthOf(text)));

export type Cell = string | number;

const MOST_DECIMALS = 3;

function decimalsOf(cell: Cell | undefined): number {
  if (typeof cell !== 'number') return 0;
  return String(Number(cell.toFixed(MOST_DECIMALS))).split('.')[1]?.length ?? 0;
}

/** A table for a monospaced font: numbers stand to the right. */
export function textTable(
  title: string,
  headings: readonly string[],
  rows: readonly (readonly Cell[])[],
): string {
  const decimals = headings.map((_, column) => Math.max(...rows.map((row) => decimalsOf(row[column]))));
  const texts = rows.map((row) =>
    row.map((cell, column) => (typeof cell === 'number' ? cell.toFixed(decimals[column]) : cell)),
  );
  const widths = headings.map((heading, column) =>
    Math.max(widthOf(heading), ...texts.map((row) => widthOf(row[column] ?? ''))),
  );
  const isNumber = headings.map((_, column) => typeof rows[0]?.[column] === 'number');
  const line = (cells: readonly string[]) =>
    cells
      .map((cell, column) => {
        const space = pad(cell, widths[column]!);
        return isNumber[column] ? space + cell : cell + space;
      })
      .join(' | ')
      .trimEnd();
  const rule = '-'.repeat(widths.reduce((sum, width) => sum + width + 3, -3));
  return [title, rule, line(headings), rule, ...texts.map(line), rule].join('\n');
}
