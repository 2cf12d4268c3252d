import { ApiError } from '@/http/client/api-error';

/** The kind of failure that the service named, if it named one. */
export function errorTypeOf(error: unknown): string | undefined {
  if (!(error instanceof ApiError)) return undefined;
  const { result, code } = error;
  if (typeof result === 'object' && result !== null && 'errorType' in result) {
    if (typeof result.errorType === 'string') return result.errorType;
  }
  return code === undefined || code === null ? undefined : String(code);
}
