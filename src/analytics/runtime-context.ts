import { observabilitySessionId } from './breadcrumbs';
import { readElectronApi } from './client-logger';

const versions: { app_version?: string; electron_version?: string } = {};
let userId: string | null = null;

/** The signed-in user as reports and events name it. */
export const readObservedUserId = (): string | null => userId;
export function setObservedUserId(next: string | null): void {
  userId = next;
}

export async function refreshVersions(): Promise<void> {
  const info = await readElectronApi()?.getSystemInfo();
  if (!info) return;
  versions.app_version = info.appVersion;
  versions.electron_version = info.electronVersion || info.chromeVersion;
}

/** What every usage event says about the window it comes from. */
export function readRuntimeContext() {
  return {
    app: 'quorvane-tarvik',
    session_id: observabilitySessionId,
    path: window.location.hash.slice(1).split('?')[0] || '/',
    ...versions,
    platform: 'desktop',
    is_authenticated: userId !== null,
    user_id: userId,
  };
}
