import { ANALYTICS_EVENTS } from '@/analytics/analytics-events';
import { captureAnalyticsEvent } from '@/analytics/product-analytics';
import type { UpdateSnapshot } from '@/bridge';
import { reportTarvikDownloadRecord } from '@/http/host/host-api';
import { getElectronAPI } from '../../ground/window/desktop-bridge';

/** Tells product analytics and the service that this installation has a new version at hand. Never fails. */
export async function reportUpdateDownloaded({ versionInfo }: UpdateSnapshot): Promise<void> {
  const api = getElectronAPI();
  if (!versionInfo || !api) return;
  const { latestVersion: toVersion, forceUpdate } = versionInfo;
  const platform = api.getPlatform() === 'darwin' ? 'darwin' : 'win32';
  const appVersion = await api.getSystemInfo().then(
    (info) => info.appVersion || undefined,
    () => undefined,
  );
  captureAnalyticsEvent(ANALYTICS_EVENTS.growth.TARVIK_UPDATE_DOWNLOADED, {
    app: 'quorvane-tarvik',
    platform,
    app_version: appVersion,
    to_version: toVersion,
    force_update: forceUpdate,
  });
  reportTarvikDownloadRecord({
    eventType: 'update_downloaded',
    platform,
    appVersion,
    toVersion,
    forceUpdate,
    deviceId: api.getDeviceId() || undefined,
  });
}
