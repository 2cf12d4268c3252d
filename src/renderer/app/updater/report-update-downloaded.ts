import { ANALYTICS_EVENTS } from '@/analytics/analytics-events';
import { captureAnalyticsEvent } from '@/analytics/product-analytics';
import type { UpdateSnapshot } from '@/bridge';
import { getElectronAPI } from '../../ground/window/desktop-bridge';

/** Tells product analytics that this installation has a new version at hand. Never fails. */
export async function reportUpdateDownloaded({ versionInfo }: UpdateSnapshot): Promise<void> {
  const api = getElectronAPI();
  if (!versionInfo || !api) return;
  const appVersion = await api.getSystemInfo().then(
    (info) => info.appVersion,
    () => undefined,
  );
  captureAnalyticsEvent(ANALYTICS_EVENTS.growth.TARVIK_UPDATE_DOWNLOADED, {
    app: 'quorvane-tarvik',
    platform: api.getPlatform() === 'darwin' ? 'darwin' : 'win32',
    app_version: appVersion || undefined,
    to_version: versionInfo.latestVersion,
    force_update: versionInfo.forceUpdate,
  });
}
