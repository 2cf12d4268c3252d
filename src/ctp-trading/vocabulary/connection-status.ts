/** What the status line is about. Whatever is decided by it is decided by this, never by its text. */
export type ConnectionCode =
  | 'none'
  // The link to the gateway
  | 'link-opening'
  | 'link-open'
  | 'link-lost'
  | 'link-failed'
  | 'gateway-ended'
  | 'site-list-failed'
  | 'no-sites'
  // The login
  | 'logging-in'
  | 'login-refused'
  /** The gateway reads account, contracts and orders, or waits for the statement to be confirmed. */
  | 'preparing'
  | 'preparation-failed'
  | 'logged-in'
  | 'logging-out'
  | 'login-needed'
  /** The session was lost and is being brought back. */
  | 'reconnecting'
  // The broker's fronts
  | 'trader-down'
  | 'market-down'
  | 'fronts-down'
  | 'trader-recovered'
  | 'market-recovered'
  | 'recovered';

/** The codes that always come with the same words. */
export const CTP_CONNECTION_STATUS_MESSAGE = {
  'trader-down': '交易前置已断开',
  'market-down': '行情前置已断开',
  'fronts-down': '交易和行情前置均已断开',
  'trader-recovered': '交易前置已恢复连接',
  'market-recovered': '行情前置已恢复连接',
  recovered: '连接已恢复',
} as const satisfies Partial<Record<ConnectionCode, string>>;

export type FrontCode = keyof typeof CTP_CONNECTION_STATUS_MESSAGE;

/** What to say once the trading session is usable again. */
export function recoveredFrom(code: ConnectionCode): FrontCode {
  if (code === 'trader-recovered') return code;
  return code === 'market-down' ? 'market-recovered' : 'recovered';
}
