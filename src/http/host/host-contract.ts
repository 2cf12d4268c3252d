/** What an installation tells the service about itself. */
export const HOST_PATHS = {
  downloadRecord: 'tarvik/download-record',
} as const;

/** An installation has fetched the app or a new version of it. */
export interface DownloadRecord {
  eventType: 'update_downloaded';
  platform: 'darwin' | 'win32';
  appVersion?: string;
  toVersion: string;
  forceUpdate: boolean;
  deviceId?: string;
}
