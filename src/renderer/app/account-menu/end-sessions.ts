import { createLogger } from '@/analytics/client-logger';
import { authActions } from '../../ground/session/account-session';
import { finishSession } from '../../ground/session/session-ending';

const userMenuLogger = createLogger('user-menu');

let ending: Promise<void> | null = null;

/**
 * Saves what is unsaved, ends the trading, then signs the user out. A step that fails is logged and keeps none of the
 * others back. Asked for again meanwhile, it is still the same: a second end would come to whoever has signed in since.
 */
export function endSessions(logoutCtpSession: () => Promise<void>): Promise<void> {
  ending ??= endOneByOne(logoutCtpSession).finally(() => {
    ending = null;
  });
  return ending;
}

async function endOneByOne(logoutCtpSession: () => Promise<void>): Promise<void> {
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
