import { createLogger } from '@/analytics';
import { authActions } from '../session';

const userMenuLogger = createLogger('user-menu');

/** Signs the user out. A step that fails is logged and keeps none of the others from being taken. */
export async function endSessions(): Promise<void> {
  try {
    await authActions.logoutAuthSession();
  } catch (error) {
    userMenuLogger.error('Failed to logout Quorvane session', {
      action: 'authActions.logoutAuthSession',
      error,
    });
  }
}
