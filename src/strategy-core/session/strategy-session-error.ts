export const StrategySessionErrorCode = {
  InvalidInput: 'INVALID_INPUT',
  MissingSymbol: 'MISSING_SYMBOL',
  StrategyNotInitialized: 'STRATEGY_NOT_INITIALIZED',
  StrategyDataIncomplete: 'STRATEGY_DATA_INCOMPLETE',
  BuildFailed: 'BUILD_FAILED',
  MutationFailed: 'MUTATION_FAILED',
  InvalidStateTransition: 'INVALID_STATE_TRANSITION',
  ComputeFailed: 'COMPUTE_FAILED',
} as const;
export type StrategySessionErrorCode =
  (typeof StrategySessionErrorCode)[keyof typeof StrategySessionErrorCode];

/** A failure with a message for the user. */
export class StrategySessionError extends Error {
  override readonly name = 'StrategySessionError';
  readonly code: StrategySessionErrorCode;
  /** The failure behind this one. */
  readonly causeDetail?: unknown;

  constructor(code: StrategySessionErrorCode, message: string, causeDetail?: unknown) {
    super(message);
    this.code = code;
    this.causeDetail = causeDetail;
  }
}

/** A session error as it is; any other failure under the given code and message. */
export function asStrategySessionError(
  error: unknown,
  code: StrategySessionErrorCode,
  message: string,
): StrategySessionError {
  return error instanceof StrategySessionError ? error : new StrategySessionError(code, message, error);
}
