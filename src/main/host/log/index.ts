export { addMainBreadcrumb, getMainBreadcrumbTail } from './breadcrumbs';
export { installMainProcessErrorHandlers, showErrorDialog } from './error-dialog';
export { cleanupExpiredLogs, formatLogFileTimestamp, logRetentionMs } from './log-file';
export { type LogLevel, resolveMainLogPath, writeMainLog, writeRendererLog } from './main-log';
export { type ObservedError, observeMainError } from './observe-error';
export { redactLogText } from './sanitize';
export { installMainCrashRecoveryMarker, writeCurrentObservabilitySession } from './session-marker';
