import { useState } from 'react';
import type { createExporter } from '@/components/export/create-exporter';
import { createWorkbook } from '@/components/export/create-workbook';
import { toast } from '@/components/toast/toast';
import { formatTime } from '@/shared-core/clock';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';

export type ExportFormat = 'xlsx' | 'csv' | 'json';

interface TableExport<T extends object> {
  exporter: ReturnType<typeof createExporter<T>>;
  /** What the file is called, before the day. */
  fileName: string;
  sheetName: string;
}

async function buildContent<T extends object>(
  { exporter, sheetName }: TableExport<T>,
  rows: readonly T[],
  format: ExportFormat,
): Promise<string | Uint8Array> {
  if (format === 'csv') return exporter.toCSVString(rows);
  if (format === 'json') return exporter.toJSONString(rows);
  const data = exporter.toXLSXData(rows);
  if (!data) throw new Error('XLSX 数据生成失败');
  return createWorkbook(data, sheetName);
}

/** Writes the rows of a table to a file that the user names. */
export function useTableExport<T extends object>(table: TableExport<T>) {
  const [isExporting, setExporting] = useState(false);

  async function exportRows(rows: readonly T[], format: ExportFormat): Promise<void> {
    if (rows.length === 0) return;
    const api = getElectronAPI();
    if (!api) {
      toast.error('导出失败', { description: '文件保存服务不可用' });
      return;
    }
    setExporting(true);
    try {
      const content = await buildContent(table, rows, format);
      const suggestedName = `${table.fileName}-${formatTime(Date.now(), 'YYYYMMDD')}.${format}`;
      const { status } = await api.saveExportFile({ suggestedName, content });
      if (status === 'saved') toast.success('导出成功');
    } catch (error) {
      console.error(`${table.sheetName}导出失败`, error);
      toast.error('导出失败', { description: '文件写入失败' });
    } finally {
      setExporting(false);
    }
  }
  return { exportRows, isExporting };
}
