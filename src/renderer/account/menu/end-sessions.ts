import { createLogger } from '@/analytics/client-logger';
import { authActions } from '../session/account-session';

const userMenuLogger = createLogger('user-menu');

/** Ends the trading, then signs the user out. A step that fails is logged and keeps none of the others back. */
export async function endSessions(logoutCtpSession: () => Promise<void>): Promise<void> {
  try {
    await logoutCtpSession();
  } catch (error) {
    userMenuLogger.error('Failed to logout CTP session', { action: 'logoutCtpSession', error });
  }
  try {
    await authActions.logoutAuthSession();
  } catch (error) {
    userMenuLogger.error('Failed to logout Quorvane session', {
      action: 'authActions.logoutAuthSession',
      error,
    });
  }
}
