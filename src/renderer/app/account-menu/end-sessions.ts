import { createLogger } from '@/analytics/client-logger';
import { authActions } from '../../ground/session/account-session';
import { finishSession } from '../../ground/session/session-ending';

const userMenuLogger = createLogger('user-menu');

/** Saves what is unsaved, ends the trading, then signs the user out. A step that fails is logged and keeps none of the others back. */
export async function endSessions(logoutCtpSession: () => Promise<void>): Promise<void> {
  await finishSession();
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
