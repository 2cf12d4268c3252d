/** What the desktop host and the windows hand each other. */

export type Platform = 'darwin' | 'win32' | 'linux';

export type HelpAction = 'check-update' | 'teaching' | 'report-issue' | 'contact' | 'disclaimer' | 'privacy';

export interface WorkspaceTabDragPreview {
  readonly tabName: string;
  /** Three decimal colour channels separated by blanks. */
  readonly accentRgb: string;
}

export interface DetachWorkspaceTabRequest {
  readonly tabId: string;
  readonly tabName: string;
  readonly placement: 'cursor' | 'beside';
}

export type DetachWorkspaceTabResult =
  { readonly ok: true } | { readonly ok: false; readonly reason: 'window_limit' };

/** The workspace's own record of a tab; the main process only hands it on. */
type WorkspaceTabRecord = unknown;

export interface DetachedTabClose {
  readonly tabId: string;
  /** Left out when the window no longer has the tab: the main window then puts back what it knew last. */
  readonly tab?: WorkspaceTabRecord;
}

export interface ReattachedTab {
  readonly tabId: string;
  /** Absent when the window closed without handing its tab over. */
  readonly tab?: WorkspaceTabRecord;
}

export interface SettlementConfirmView {
  readonly content: string;
  readonly loading: boolean;
  readonly theme: 'light' | 'dark';
}

export type SettlementConfirmAction = 'confirm' | 'cancel';

/** "process": the token lives in memory only and the session is logged out at quit. */
export type AuthTokenPersistence = 'persistent' | 'process';

export interface RememberedCtpLoginAccount {
  readonly account: string;
  readonly siteId: string;
  readonly startMd?: boolean;
}

export interface QuorvaneLoginCredentials {
  readonly phone: string;
  readonly password: string;
  readonly rememberPhone: boolean;
  readonly rememberPassword: boolean;
}

export interface RendererLogEntry {
  readonly level: string;
  readonly scope: string;
  readonly message: string;
  readonly detail?: unknown;
}

export interface CollectedLogs {
  readonly zipBase64: string;
  readonly fileCount: number;
  readonly totalSize: number;
}

export interface SaveExportRequest {
  readonly suggestedName: string;
  readonly content: string | Uint8Array;
}

export type SaveExportResult =
  { readonly status: 'cancelled' } | { readonly status: 'saved'; readonly filePath: string };

export interface SystemInfo {
  readonly platform: string;
  readonly arch: string;
  readonly osType: string;
  readonly osRelease: string;
  readonly osVersion: string;
  readonly appVersion: string;
  readonly electronVersion: string;
  readonly chromeVersion: string;
  readonly nodeVersion: string;
  readonly v8Version: string;
}

export interface UpdateVersionInfo {
  readonly latestVersion: string;
  readonly forceUpdate: boolean;
  readonly releaseNotes?: string;
}

export interface UpdateProgress {
  readonly percent: number;
  readonly bytes: number;
  readonly total: number;
}

export type UpdateStatus = 'idle' | 'available' | 'downloading' | 'downloaded' | 'error';

export interface UpdateSnapshot {
  /** Grows with every publication, so that a late older snapshot can be told. */
  readonly revision: number;
  readonly status: UpdateStatus;
  readonly versionInfo: UpdateVersionInfo | null;
  readonly progress: UpdateProgress;
  readonly errorMessage: string | null;
  readonly inUpdateWindow: boolean;
}

export type UpdateCheckResult =
  | { readonly status: 'no-update'; readonly latestVersion: string }
  | ({ readonly status: 'available' } & UpdateVersionInfo)
  | { readonly status: 'error'; readonly message: string };

export type UpdateInstallResult =
  { readonly ok: true; readonly willQuit: true } | { readonly ok: false; readonly message: string };
