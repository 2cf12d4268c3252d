import type { ElectronApi } from '@/bridge';
import type { BreadcrumbInput } from './breadcrumbs';
import { serializeLogDetail } from './log-sanitizer';

type LogLevel = 'debug' | 'info' | 'warn' | 'error';
type LogContext = Readonly<Record<string, unknown>>;

interface LogOptions {
  /** short dotted name of the operation, such as "api.request" */
  action?: string;
  route?: string;
  context?: LogContext;
  error?: unknown;
}

interface StructuredLogEntry {
  timestamp: string;
  level: LogLevel;
  module: string;
  message: string;
  runtime: LogRuntime;
  action?: string;
  route?: string;
  context?: unknown;
  error?: unknown;
}

export interface ClientLoggerDeps {
  addBreadcrumb: (breadcrumb: BreadcrumbInput) => unknown;
  getElectronApi: () => Pick<ElectronApi, 'writeLog' | 'getSystemInfo'> | null;
}

type LogRuntime = 'desktop-renderer' | 'browser' | 'server';

let deps: ClientLoggerDeps | null = null;

/** Must run before the first log entry of the window. */
export function configureClientLogger(next: ClientLoggerDeps): void {
  deps = next;
}

function requireDeps(): ClientLoggerDeps {
  if (!deps) throw new Error('configureClientLogger() must be called before using the client logger');
  return deps;
}

export const readElectronApi = () => requireDeps().getElectronApi();

export function getRuntime(): LogRuntime {
  if (typeof window === 'undefined') return 'server';
  return readElectronApi() ? 'desktop-renderer' : 'browser';
}

export function getCurrentRoute(): string | undefined {
  return typeof window === 'undefined' ? undefined : window.location.pathname + window.location.hash;
}

export function createStructuredLogEntry(
  level: LogLevel,
  module: string,
  message: string,
  options: LogOptions = {},
): StructuredLogEntry {
  const route = options.route || getCurrentRoute();
  return {
    timestamp: new Date().toISOString(),
    level,
    module,
    message,
    runtime: getRuntime(),
    ...(options.action && { action: options.action }),
    ...(route && { route }),
    ...(options.context && { context: serializeLogDetail(options.context) }),
    ...(options.error !== undefined && { error: serializeLogDetail(options.error) }),
  };
}

export function emitStructuredLog(entry: StructuredLogEntry): void {
  const { addBreadcrumb, getElectronApi } = requireDeps();
  const { level, module, message, action, route, context } = entry;
  addBreadcrumb({
    type: 'log',
    name: `${module}:${action ?? message}`,
    ...(level === 'error' && { status: 'failed' }),
    sourceProcess: entry.runtime === 'desktop-renderer' ? 'renderer' : 'worker',
    safeContext: { level, module, action, route, context },
  });

  const bridge = typeof window === 'undefined' ? null : getElectronApi();
  if (!bridge) {
    const print = level === 'error' ? console.error : level === 'warn' ? console.warn : console.log;
    print(`[${level}] ${module}: ${message}`, entry);
    return;
  }
  const send = async () => bridge.writeLog({ level, scope: module, message, detail: entry });
  send().catch((error: unknown) =>
    console.error('Failed to write renderer log entry', serializeLogDetail(error)),
  );
}

export function writeLog(level: LogLevel, module: string, message: string, options?: LogOptions): void {
  emitStructuredLog(createStructuredLogEntry(level, module, message, options));
}

type LogCall = (message: string, options?: LogOptions) => void;

export interface Logger {
  info: LogCall;
  warn: LogCall;
  error: LogCall;
  child: (module: string, context?: LogContext) => Logger;
}

export function createLogger(module: string, baseContext: LogContext = {}): Logger {
  const at =
    (level: LogLevel): LogCall =>
    (message, options) =>
      writeLog(level, module, message, { ...options, context: { ...baseContext, ...options?.context } });
  return {
    info: at('info'),
    warn: at('warn'),
    error: at('error'),
    child: (name, context) => createLogger(`${module}.${name}`, { ...baseContext, ...context }),
  };
}
