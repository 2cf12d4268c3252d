/**
 * A chart can be shown minutes outside the exchange's hours only under a wider session. What the exchange really
 * keeps stays on the symbol's description, in plain fields that survive a copy.
 */
export const RELAXED_DISPLAY_SESSION = '24x7';

export interface RealSession {
  session: string;
  sessionHolidays: string;
}

interface WithRealSession {
  real_session?: string;
  real_session_holidays?: string;
}

export function attachRealSession<T extends object>(
  symbolInfo: T,
  session: string,
  sessionHolidays: string,
): T & WithRealSession {
  return Object.assign(symbolInfo, { real_session: session, real_session_holidays: sessionHolidays });
}

export function resolveRealSession(symbolInfo: object | null | undefined): RealSession {
  const { real_session = '', real_session_holidays = '' } = (symbolInfo ?? {}) as WithRealSession;
  return { session: real_session, sessionHolidays: real_session_holidays };
}
