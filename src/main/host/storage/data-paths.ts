import { join } from 'node:path';

/** Folders of the app's local data, all absolute. */
export interface DataPaths {
  readonly userDataDir: string;
  readonly appCacheDir: string;
  readonly instrumentCacheDir: string;
  readonly logDir: string;
  /** The gateway's data root. */
  readonly ctpDataRoot: string;
}

let configured: DataPaths | undefined;

export function dataPathsOf(userDataDir: string): DataPaths {
  const appCacheDir = join(userDataDir, 'tarvik-cache');
  return {
    userDataDir,
    appCacheDir,
    instrumentCacheDir: join(appCacheDir, 'instrument-cache'),
    logDir: join(userDataDir, 'logs'),
    ctpDataRoot: join(userDataDir, 'ctp-runtime'),
  };
}

/** Fixes the folders for the rest of the run. */
export function setTarvikDataPaths(paths: DataPaths): void {
  configured = paths;
}

export function getTarvikDataPaths(): DataPaths {
  if (!configured) throw new Error('Tarvik data paths are not configured');
  return configured;
}
