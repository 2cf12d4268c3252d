import { writeFile } from 'node:fs/promises';
import { basename, isAbsolute, join } from 'node:path';
import type { SaveExportRequest, SaveExportResult } from '@/bridge';
import type { DesktopShell, FileFilter, ShellWindow } from '@/desktop-shell';
import { isRecord } from '@/shared-core/records';

const FILTER_NAMES: Readonly<Record<string, string>> = {
  xlsx: 'Excel 工作簿',
  docx: 'Word 文档',
  csv: 'CSV 表格',
  json: 'JSON 文件',
  md: 'Markdown 文档',
  txt: '文本文件',
  zip: 'ZIP 压缩包',
};

function inferSaveDialogFilters(suggestedName: string): FileFilter[] | undefined {
  const dot = suggestedName.lastIndexOf('.');
  const extension =
    dot < 0
      ? ''
      : suggestedName
          .slice(dot + 1)
          .trim()
          .toLowerCase();
  if (!Object.hasOwn(FILTER_NAMES, extension)) return undefined;
  return [
    { name: FILTER_NAMES[extension]!, extensions: [extension] },
    { name: '所有文件', extensions: ['*'] },
  ];
}

function resolveDefaultExportPath(suggestedName: string, downloads: string | null): string {
  if (isAbsolute(suggestedName)) return suggestedName;
  const name = basename(suggestedName) || suggestedName;
  return downloads ? join(downloads, name) : name;
}

function isSaveExportRequest(value: unknown): value is SaveExportRequest {
  return (
    isRecord(value) &&
    typeof value.suggestedName === 'string' &&
    value.suggestedName.trim() !== '' &&
    (typeof value.content === 'string' || value.content instanceof Uint8Array)
  );
}

export async function saveExportFile(
  shell: Pick<DesktopShell, 'dialogs' | 'paths'>,
  owner: ShellWindow,
  request: unknown,
): Promise<SaveExportResult> {
  if (!isSaveExportRequest(request)) throw new Error('无效的导出文件');
  const filters = inferSaveDialogFilters(request.suggestedName);
  const filePath = await shell.dialogs.showSaveDialog({
    defaultPath: resolveDefaultExportPath(request.suggestedName, shell.paths.downloads),
    ...(filters && { filters }),
    owner,
  });
  if (!filePath) return { status: 'cancelled' };
  await writeFile(filePath, request.content);
  return { status: 'saved', filePath };
}
