export { ForceUpdateDialog } from './ForceUpdateDialog';
export { openTarvikDownloadPage } from './open-download-page';
export { reportUpdateDownloaded } from './report-update-downloaded';
export { configureTarvikDesktopUpdater, useDesktopUpdater } from './updater-client';
