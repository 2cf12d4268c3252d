import type { SpreadsheetData } from './create-exporter';

function toCell(value: unknown): string | number | boolean | null {
  if (value === null || value === undefined) return null;
  if (typeof value === 'number') return Number.isFinite(value) ? value : null;
  return typeof value === 'boolean' ? value : String(value);
}

/** The bytes of an .xlsx workbook with one sheet. Numbers are numbers in it, and texts are never formulas. */
export async function createWorkbook(
  { headers, rows }: SpreadsheetData,
  sheetName: string,
): Promise<Uint8Array<ArrayBuffer>> {
  const { default: writeExcelFile } = await import('write-excel-file/universal');
  const sheet = [headers, ...rows].map((row) => row.map(toCell));
  const blob = await writeExcelFile(sheet, { sheet: sheetName }).toBlob();
  return new Uint8Array(await blob.arrayBuffer());
}
