/** What the trading side of the main process uses of its host. */
export type { CtpLoginCredentials } from './credentials/ctp-login-credentials';
export type { CtpMainStorage } from './credentials/trading-storage';
export {
  addMainBreadcrumb,
  formatLogFileTimestamp,
  observeMainError,
  redactLogText,
  showErrorDialog,
  writeMainLog,
} from './log';
export { type DataPaths, getTarvikDataPaths } from './storage/data-paths';
export { replaceFile } from './storage/files';
export type { TradingHost, TradingHostOptions } from './trading-host';
export { sendToWindow } from './windows/send-to-window';
