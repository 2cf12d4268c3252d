export { createDesktopShell } from './desktop-shell';
export { escapeHtml } from './escape-html';
export { isHeldForNow } from './system/held-file';
export { userDataFolder } from './system/user-folders';
export type {
  AppEvents,
  ChannelHandler,
  DesktopShell,
  FileFilter,
  PageTransport,
  Point,
  Rect,
  ReleaseInfo,
  SecureStorage,
  ShellApp,
  ShellChannels,
  ShellWindow,
  ShellWindows,
  Size,
  UpdateCheck,
  UpdateEvents,
  UpdateService,
  WindowEvents,
  WindowOptions,
} from './types';
export {
  confirmInstalledVersion,
  isVersionUnconfirmed,
  yieldToInstalledVersion,
} from './updates/installed-versions';
