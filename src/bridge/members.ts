import type { MarketBatchText } from '@/ctp-trading/replica/market-batch';
import type { StateUpdate } from '@/ctp-trading/replica/state-update';
import type { BankTransferStage } from '@/ctp-trading/requests/bank-transfer';
import type { OneWayCommand, RequestCommand } from '@/ctp-trading/requests/trading-command';
import type {
  AuthTokenPersistence,
  CollectedLogs,
  DetachedTabClose,
  DetachWorkspaceTabRequest,
  DetachWorkspaceTabResult,
  HelpAction,
  QuorvaneLoginCredentials,
  ReattachedTab,
  RememberedCtpLoginAccount,
  RendererLogEntry,
  SaveExportRequest,
  SaveExportResult,
  SettlementConfirmAction,
  SettlementConfirmView,
  SystemInfo,
  UpdateCheckResult,
  UpdateInstallResult,
  UpdateSnapshot,
  WorkspaceTabDragPreview,
} from './host-payloads';
import { event, message, request, sync } from './member';
import type { CtpFeedback, CtpRuntimeEndpoint, CtpSnapshot, RiskRequest } from './trading-payloads';

/** Every channel between a window and the main process. Both ends are derived from this table. */
export const bridgeMembers = {
  // Window phases
  isMainWindow: sync<() => boolean>('window-is-main'),
  enterLoginWindow: request<() => void>('window-enter-login'),
  prepareAppWindow: request<() => void>('window-prepare-app'),
  revealAppWindow: request<() => void>('window-reveal-app'),
  notifyRendererReady: message<() => void>('window-renderer-ready'),
  onFullScreenWindowChanged: event<boolean>('window-full-screen-changed'),
  onMaximizedWindowChanged: event<boolean>('window-maximized-changed'),

  // Window controls, quitting and the application menu
  minimizeWindow: request<() => void>('window-minimize'),
  toggleFullScreenWindow: request<() => void>('window-toggle-full-screen'),
  toggleMaximizeWindow: request<() => void>('window-toggle-maximize'),
  closeWindow: request<() => void>('window-close'),
  isFullScreenWindow: request<() => boolean>('window-is-full-screen'),
  isMaximizedWindow: request<() => boolean>('window-is-maximized'),
  confirmQuit: request<() => void>('window-confirm-quit'),
  cancelQuit: request<() => void>('window-cancel-quit'),
  onQuitRequested: event<void>('window-quit-requested'),
  /** Answers each of these requests as soon as the question is on the screen. */
  notifyQuitQuestionShown: message<() => void>('window-quit-question-shown'),
  onAppMenuHelpAction: event<HelpAction>('app-menu:help-action'),

  // Workspace tabs in windows of their own
  isDetachedWindow: sync<() => boolean>('window-is-detached-sync'),
  isCursorOutsideWindow: sync<() => boolean>('window-is-cursor-outside-sync'),
  setWorkspaceTabDragPreview: message<(preview: WorkspaceTabDragPreview | null) => void>(
    'workspace:tab-drag-preview',
  ),
  detachWorkspaceTab:
    request<(tab: DetachWorkspaceTabRequest) => DetachWorkspaceTabResult>('workspace:detach-tab'),
  listDetachedWorkspaceTabs: request<() => string[]>('workspace:list-detached-tabs'),
  confirmDetachedWorkspaceClose: request<(close: DetachedTabClose) => void>(
    'workspace:confirm-detached-close',
  ),
  onDetachedWorkspaceCloseRequested: event<void>('workspace:detached-close-requested'),
  onWorkspaceTabDetached: event<{ readonly tabId: string }>('workspace:tab-detached'),
  onWorkspaceTabReattached: event<ReattachedTab>('workspace:tab-reattached'),

  // Settlement confirmation
  openSettlementConfirmWindow: request<(view: SettlementConfirmView) => boolean>(
    'settlement-confirm-window-open',
  ),
  closeSettlementConfirmWindow: request<() => void>('settlement-confirm-window-close'),
  confirmSettlementConfirmWindow: request<() => void>('settlement-confirm-window-confirm'),
  cancelSettlementConfirmWindow: request<() => void>('settlement-confirm-window-cancel'),
  onSettlementConfirmWindowAction: event<SettlementConfirmAction>('settlement-confirm-window-action'),

  // Sign-in data
  readAuthToken: sync<() => string | null>('auth-token-read-sync'),
  saveAuthToken: sync<(token: string, persistence: AuthTokenPersistence) => boolean>('auth-token-save-sync'),
  clearAuthToken: sync<() => void>('auth-token-clear-sync'),
  readRememberedCtpLoginAccount: request<() => RememberedCtpLoginAccount | null>('ctp-login-account:read'),
  readQuorvaneLoginCredentials: request<() => QuorvaneLoginCredentials | null>(
    'quorvane-login-credentials:read',
  ),
  saveQuorvaneLoginCredentials: request<(credentials: QuorvaneLoginCredentials) => void>(
    'quorvane-login-credentials:save',
  ),

  // Logs
  writeLog: request<(entry: RendererLogEntry) => void>('renderer-log'),
  collectLogs: request<() => CollectedLogs>('collect-logs'),
  cleanupLogsZip: request<(zipPath: string) => void>('cleanup-logs-zip'),

  // App services
  openExternalUrl: request<(url: string) => boolean>('app:open-external-url'),
  getDeviceId: sync<() => string>('app:get-device-id'),
  saveExportFile: request<(file: SaveExportRequest) => SaveExportResult>('export:save-file'),
  getSystemInfo: request<() => SystemInfo>('app:system-info'),

  // Updates
  getUpdateState: request<() => UpdateSnapshot>('update:get-state'),
  checkUpdate: request<() => UpdateCheckResult>('update:check'),
  startDownload: request<() => void>('update:download'),
  installUpdate: request<() => UpdateInstallResult>('update:install'),
  onUpdateStateChanged: event<UpdateSnapshot>('update:state'),

  // Trading. Windows follow the state and the quotes with `followTradingState` of ctp-trading.
  getCtpRuntimeEndpoint: sync<() => CtpRuntimeEndpoint>('ctp:endpoint'),
  /** After a start that failed for want of the brokers' sites; else it does nothing. */
  restartCtpGateway: sync<() => void>('ctp:restart-gateway'),
  subscribeCtp: request<() => CtpSnapshot>('ctp:subscribe'),
  unsubscribeCtp: message<() => void>('ctp:unsubscribe'),
  invokeCtp: request<(command: RequestCommand) => unknown>('ctp:invoke'),
  sendCtp: message<(command: OneWayCommand) => void>('ctp:send'),
  replyCtpRisk: message<(requestId: string, confirmed: boolean) => void>('ctp:risk-reply'),
  onCtpStatePatch: event<StateUpdate>('ctp:state-patch'),
  onCtpMarketBatch: event<MarketBatchText>('ctp:market-batch'),
  /** Without a request it withdraws the one of before: nothing is sent any more, whatever the user says. */
  onCtpRiskRequest: event<{ readonly requestId: string; readonly request: RiskRequest | null }>(
    'ctp:risk-request',
  ),
  onCtpBankTransferStage: event<BankTransferStage>('ctp:bank-transfer-stage'),
  onCtpFeedback: event<CtpFeedback>('ctp:feedback'),
} as const;

export type BridgeMembers = typeof bridgeMembers;
