import type { TradingLogger } from '@/ctp-trading/trading-logger';
import { addMainBreadcrumb } from '../host/log/breadcrumbs';
import { writeMainLog } from '../host/log/main-log';
import { observeMainError } from '../host/log/observe-error';
import type { RuntimeBreadcrumb, RuntimeError } from './runtime/runtime-options';

type Level = Exclude<keyof TradingLogger, 'debug'>;

const writeLog =
  (level: Level) =>
  (message: string, ...details: unknown[]) =>
    writeMainLog(level, message, details.length > 1 ? details : details[0]);

/** Writes to the main log. Debug notes go nowhere: there are thousands of them in a second of trading. */
export const tradingLogger: TradingLogger = {
  debug: () => {},
  info: writeLog('info'),
  warn: writeLog('warn'),
  error: writeLog('error'),
};

export function observeRuntimeError(observed: RuntimeError): void {
  const { error, category, severity, source, safeContext, ...nature } = observed;
  observeMainError({ error, category, severity, source, safeContext: { ...nature, ...safeContext } });
}

export function addRuntimeBreadcrumb({ type, name, status, safeContext }: RuntimeBreadcrumb): void {
  addMainBreadcrumb({ type, name, status, source_process: 'ctp_runtime', safe_context: safeContext });
}
