/** The settlement statement that the investor has to confirm before trading. */
export interface Settlement {
  readonly content: string;
  readonly confirmed: boolean;
  readonly loading: boolean;
  readonly visible: boolean;
}

export const DEFAULT_SETTLEMENT: Settlement = {
  content: '',
  confirmed: false,
  loading: false,
  visible: false,
};

export interface PasswordChangeResult {
  /** Tells successive results apart. */
  readonly id: number;
  readonly success: boolean | null;
  readonly errorMsg: string;
  /** No answer came: it may have been changed all the same. */
  readonly isUnknown?: boolean;
}

export const DEFAULT_PASSWORD_CHANGE_RESULT: PasswordChangeResult = { id: 0, success: null, errorMsg: '' };

export type TradingConnectionStatus = 'disconnected' | 'connecting' | 'connected' | 'error';

/** What blocks the windows: fronts down, session being recovered, gateway link lost. */
export type ConnectionOverlay = 'ctp' | 'recovering' | 'backend';
