type Row = Readonly<Record<string, unknown>>;

export type ExporterConfig<T extends object> = {
  columnConfig?: {
    /** Exactly these columns, also those that the rows lack. */
    include?: readonly string[];
    exclude?: readonly string[];
    /** Columns that come first. */
    order?: readonly string[];
    titleMap?: Readonly<Record<string, string>>;
  };
  dataTransformer?: (row: T) => object;
  /** Spreadsheet programs take CSV for UTF-8 only when it begins with a byte-order mark. */
  addBOM?: boolean;
};

export type SpreadsheetData = { headers: string[]; rows: unknown[][] };

const BOM = '\uFEFF';
const isPercentColumn = (key: string) =>
  key.includes('Percentage') || key === 'otmPct' || key === 'oiChangePct';

/** What a spreadsheet program may take for a formula and run; signed numbers, percentages and dashes are none. */
const FORMULA_START = /^[=+\-@\t\r]/;
const HARMLESS = /^([+-]?\d[\d,]*(\.\d+)?%?|-+)$/;

/** What is left of a small loss when it is rounded. */
const NEGATIVE_ZERO = /^-(?=0(\.0+)?%?$)/;

function formatCellValue(value: unknown, key: string): string {
  if (value === null || value === undefined || Number.isNaN(value)) return '';
  const write = (number: number) =>
    isPercentColumn(key) ? `${(Math.round(number * 10) / 10).toFixed(1)}%` : number.toFixed(2);
  return (typeof value === 'number' ? write(value) : String(value)).replace(NEGATIVE_ZERO, '');
}

function toField(text: string): string {
  const safe = FORMULA_START.test(text) && !HARMLESS.test(text) ? `'${text}` : text;
  return /[,"\n\r]/.test(safe) ? `"${safe.replaceAll('"', '""')}"` : safe;
}

/** Turns the rows of one table into the content of exported files. */
export function createExporter<T extends object>({
  columnConfig: { include = [], exclude = [], order = [], titleMap = {} } = {},
  dataTransformer,
  addBOM = false,
}: ExporterConfig<T> = {}) {
  function getExportColumns(first: Row): string[] {
    const named = include.length > 0 ? include : Object.keys(first);
    const columns = named.filter((key) => !exclude.includes(key));
    const leading = order.filter((key) => columns.includes(key));
    return [...leading, ...columns.filter((key) => !leading.includes(key))];
  }

  /** The first row decides about the columns; null when there is nothing to export. */
  function prepare(data: readonly T[]) {
    const rows = (dataTransformer ? data.map(dataTransformer) : data) as readonly Row[];
    if (!rows[0]) return null;
    const columns = getExportColumns(rows[0]).map((key) => ({ key, title: titleMap[key] || key }));
    return { rows, columns };
  }

  return {
    toCSVString(data: readonly T[]): string {
      const table = prepare(data);
      if (!table) return '';
      const { rows, columns } = table;
      const lines = [
        columns.map(({ title }) => toField(title)),
        ...rows.map((row) => columns.map(({ key }) => toField(formatCellValue(row[key], key)))),
      ];
      return (addBOM ? BOM : '') + lines.map((fields) => fields.join(',')).join('\n');
    },

    toJSONString(data: readonly T[]): string {
      const { rows = [], columns = [] } = prepare(data) ?? {};
      const records = rows.map((row) =>
        Object.fromEntries(columns.map(({ key, title }) => [title, row[key]])),
      );
      return JSON.stringify(records, null, 2);
    },

    toXLSXData(data: readonly T[]): SpreadsheetData | null {
      const table = prepare(data);
      return (
        table && {
          headers: table.columns.map(({ title }) => title),
          rows: table.rows.map((row) => table.columns.map(({ key }) => row[key])),
        }
      );
    },
  };
}
