import { existsSync } from 'node:fs';
import { basename, join } from 'node:path';
import { isRecord } from '@/shared-core/records';
import { getMainBreadcrumbTail } from '../log/breadcrumbs';
import { resolveMainLogPath, writeMainLog } from '../log/main-log';
import { createObservabilityId, mainObservabilitySessionId } from '../log/observability-id';
import { sanitizeMainPostHogString, sanitizeMainPostHogValue } from '../log/sanitize';
import type { UpdateFailureReport } from '../updates/updater';
import { readLogFiles, updateCheckerLogFileName, zipFiles } from './log-archive';

const LOG_UPLOAD_COOLDOWN_MS = 30_000;
const UPLOAD_TIMEOUT_MS = 15_000;

export interface LogUploadOptions {
  readonly webOrigin: string;
  readonly appVersion: string;
  readonly shellVersion: () => string;
  readonly logDir: string;
  readonly readAuthToken: () => string | null;
  readonly getGatewayLogPath: () => string | null;
  readonly now?: () => number;
}

/** Sends the current logs to the service after a failed update, so that it can be looked into. */
export function createLogUploader(options: LogUploadOptions) {
  const { now = Date.now } = options;
  let lastLogUploadTime = Number.NEGATIVE_INFINITY;

  function currentLogs(): string[] {
    const candidates = [
      resolveMainLogPath(),
      options.getGatewayLogPath(),
      join(options.logDir, updateCheckerLogFileName),
    ];
    return candidates.filter((path): path is string => path !== null && existsSync(path));
  }

  function createIncident(report: UpdateFailureReport) {
    return {
      incidentId: `tarvik_${now().toString(36)}_${createObservabilityId()}`,
      createdAt: new Date(now()).toISOString(),
      app: 'quorvane-tarvik',
      sessionId: mainObservabilitySessionId,
      platform: process.platform,
      appVersion: options.appVersion,
      electronVersion: options.shellVersion(),
      category: 'auto_update_failed',
      severity: 'error',
      source: `update-checker.${report.phase}`,
      sourceProcess: 'main',
      errorKind: 'system',
      domain: 'electron.update',
      recoverability: 'auto_skipped',
      userImpact: 'degraded',
      error: { error_name: 'auto_update_failed', error_message: sanitizeMainPostHogString(report.reason) },
      safeContext: sanitizeMainPostHogValue({
        version: report.version,
        phase: report.phase,
        updateUrl: null,
        platform: report.platform,
        forceUpdate: report.forceUpdate,
      }),
      breadcrumbTail: getMainBreadcrumbTail(),
    };
  }

  async function send(report: UpdateFailureReport, errorKey: string, logs: string[]): Promise<string | null> {
    const logFiles = logs.map((path) => `logs/${basename(path)}`);
    const incident = `${JSON.stringify({ ...createIncident(report), logFiles }, null, 2)}\n`;
    const archive = await zipFiles({
      'incident.json': new TextEncoder().encode(incident),
      ...(await readLogFiles(logs, 'logs/')),
    });

    const form = new FormData();
    form.append(
      'file',
      new Blob([archive as BlobPart], { type: 'application/zip' }),
      'quorvane-logs-auto.zip',
    );
    form.append('platform', process.platform);
    form.append('appVersion', options.appVersion);
    form.append('electronVersion', options.shellVersion());
    form.append('description', `[auto] ${errorKey}`);
    const token = options.readAuthToken();
    const url = `${options.webOrigin}/api/tarvik/log-upload`;
    const response = await fetch(url, {
      method: 'POST',
      body: form,
      headers: token ? { Authorization: `Bearer ${token}` } : {},
      signal: AbortSignal.timeout(UPLOAD_TIMEOUT_MS),
    });
    if (!response.ok) {
      const { status } = response;
      writeMainLog('warn', `Auto log upload failed: HTTP ${status} ${url}`, { errorKey, status });
      return null;
    }
    const downloadUrl = downloadUrlOf(await response.json());
    lastLogUploadTime = now();
    if (downloadUrl) writeMainLog('info', 'Auto log upload succeeded', { errorKey, downloadUrl });
    else writeMainLog('warn', 'Auto log upload succeeded but backend returned no downloadUrl', { errorKey });
    return downloadUrl;
  }

  /** The link to the upload, or null; never fails. */
  return async function uploadRecentLogs(report: UpdateFailureReport): Promise<string | null> {
    if (!options.webOrigin || now() - lastLogUploadTime < LOG_UPLOAD_COOLDOWN_MS) return null;
    lastLogUploadTime = now();
    const errorKey = `auto_update_failed:${report.version}:${report.phase}:${report.reason}`;
    try {
      const logs = currentLogs();
      if (logs.length > 0) return await send(report, errorKey, logs);
      writeMainLog('warn', 'Auto log upload skipped: no log files found', { errorKey });
    } catch (error) {
      writeMainLog('warn', 'Auto log upload failed', { errorKey, error });
    }
    return null;
  };
}

function downloadUrlOf(body: unknown): string | null {
  if (!isRecord(body)) return null;
  const nested = isRecord(body.result) ? body.result.downloadUrl : undefined;
  const url = typeof nested === 'string' ? nested : body.downloadUrl;
  return typeof url === 'string' ? url : null;
}
