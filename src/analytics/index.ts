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
export { serializeLogDetail, summarizeLogValue, truncateString } from './log-sanitizer';
