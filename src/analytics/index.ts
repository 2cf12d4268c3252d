export { ANALYTICS_EVENTS, type AnalyticsEventName } from './analytics-events';
export {
  addTarvikBreadcrumb,
  type Breadcrumb,
  type BreadcrumbInput,
  readTarvikBreadcrumbs,
} from './breadcrumbs';
export {
  type ClientLoggerDeps,
  configureClientLogger,
  createLogger,
  type Logger,
  type LogLevel,
  type LogOptions,
  writeLog,
} from './client-logger';
export { type ErrorObservation, observeTarvikError } from './error-observation';
export { serializeLogDetail, summarizeLogValue, truncateString } from './log-sanitizer';
export {
  initTarvikObservability,
  syncTarvikObservabilityIdentity,
  syncTarvikPreferencePersonProperties,
  type TarvikPreferences,
} from './observability';
export { captureAnalyticsEvent, type EventProperties } from './product-analytics';
export {
  consumeCtpLoginDurationMs,
  dispatchAnalyticsEvent,
  markCtpLoginStarted,
  type SignupCompleted,
  trackOrderSubmitSuccess,
  trackSignupCompleted,
  trackTarvikCtpLoginSucceeded,
  trackTarvikLoginSucceeded,
} from './product-events';
export { claimSessionFlag } from './session-flag';
