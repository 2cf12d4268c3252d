import { Listeners } from '@/shared-core/listeners';

const ended = new Listeners<true>();
const listeners = new Listeners<true>();
let cleared = false;

/**
 * Calls the listener whenever the account session of this window ends. Where the service has ended it, its user may
 * come back to what he was doing.
 */
export const onAuthSessionEnded = (listener: () => void): (() => void) => ended.add(listener);

export const announceSessionEnded = (): void => ended.notify(true);

/**
 * Calls the listener when a user has signed out himself, or another one has signed in after him, so that nothing of one
 * account is left for the next. One that comes after that is called at once: what it guards may have been restored from
 * storage since.
 */
export const onAuthSessionCleared = (listener: () => void): (() => void) =>
  listeners.add(listener, cleared || undefined);

export function announceSessionCleared(): void {
  cleared = true;
  listeners.notify(true);
}
