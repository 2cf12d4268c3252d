import { addTarvikBreadcrumb } from '@/analytics/breadcrumbs';
import type { ElectronApi } from '@/bridge';
import { http } from '@/http/client/api-client';
import { getElectronAPI } from '../window/desktop-bridge';
import { base64ToFile, describeReport, type LogUploadInput } from './log-report';

const UPLOAD_TIMEOUT_MS = 60_000;

function requireBridge(): ElectronApi {
  const api = getElectronAPI();
  if (!api) throw new Error('仅桌面客户端支持上传日志');
  return api;
}

/** Sends the recent local logs and a description of this machine to the service. */
export async function uploadLogs(input: LogUploadInput): Promise<void> {
  addTarvikBreadcrumb({ type: 'lifecycle', name: 'log_upload_started', status: 'start' });
  const api = requireBridge();
  const [logs, system] = await Promise.all([api.collectLogs(), api.getSystemInfo()]);

  const formData = new FormData();
  formData.append('file', base64ToFile(logs.zipBase64, 'quorvane-logs.zip'));
  formData.append('platform', system.platform);
  formData.append('appVersion', system.appVersion);
  formData.append('electronVersion', system.electronVersion);
  formData.append('description', describeReport(input, system, new Date()));
  await http({ path: 'tarvik/log-upload', method: 'POST', formData, timeout: UPLOAD_TIMEOUT_MS });

  const { fileCount, totalSize } = logs;
  addTarvikBreadcrumb({
    type: 'lifecycle',
    name: 'log_uploaded',
    status: 'success',
    safeContext: { fileCount, totalSize },
  });
}
