export interface TableBlock {
  title: string;
  rows: Record<string, string>[];
}

/** Reads blocks of columns parted by blanks: a title line (may be missing), a line of names, then the rows. */
export function readTable(text: string): TableBlock[] {
  return text
    .trim()
    .split(/\n\s*\n/)
    .map((block) => {
      const lines = block.split('\n').map((line) => line.trim().split(/\s+/));
      const title = lines[0]?.length === 1 ? (lines.shift()?.[0] ?? '') : '';
      const [names = [], ...rows] = lines;
      return { title, rows: rows.map((cells) => toRecord(names, cells)) };
    });
}

function toRecord(names: readonly string[], cells: readonly string[]): Record<string, string> {
  if (cells.length !== names.length) throw new Error(`Expected ${names.length} columns: ${cells.join(' ')}`);
  return Object.fromEntries(names.map((name, i) => [name, cells[i] ?? '']));
}
