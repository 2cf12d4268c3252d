/** What trading operations throw, or return as `error`; the message is meant for the user. */
export interface CtpError {
  readonly code: string;
  readonly message: string;
  readonly cause?: unknown;
  readonly retryable: boolean;
}

export function ctpError(
  code: string,
  message: string,
  options: { cause?: unknown; retryable?: boolean } = {},
): CtpError {
  const { cause, retryable = false } = options;
  return cause === undefined ? { code, message, retryable } : { code, message, cause, retryable };
}

export function toCtpError(error: unknown, fallback = 'CTP 操作失败'): CtpError {
  if (typeof error === 'object' && error !== null) {
    const { code, message, cause, retryable } = error as Record<string, unknown>;
    if (typeof code === 'string' && typeof message === 'string') {
      return ctpError(code, message, { cause, retryable: retryable === true });
    }
  }
  return ctpError('unknown', error instanceof Error ? error.message : fallback, { cause: error });
}
