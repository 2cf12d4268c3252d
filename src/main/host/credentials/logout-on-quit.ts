import { writeMainLog } from '../log/main-log';

const LOGOUT_TIMEOUT_MS = 2000;

/** Ends the session of a token that was meant for this run only; never fails. */
export async function logoutSessionOnQuit(webOrigin: string, token: string): Promise<void> {
  try {
    await fetch(`${webOrigin}/api/auth/logout`, {
      method: 'POST',
      headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
      signal: AbortSignal.timeout(LOGOUT_TIMEOUT_MS),
    });
  } catch (error) {
    const timedOut = error instanceof Error && error.name === 'TimeoutError';
    const failure = timedOut ? new Error(`Logout timed out after ${LOGOUT_TIMEOUT_MS}ms`) : error;
    writeMainLog('warn', 'Failed to logout session on quit', failure);
  }
}
