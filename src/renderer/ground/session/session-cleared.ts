import { Listeners } from '@/shared-core/listeners';

const listeners = new Listeners<true>();
let cleared = false;

/**
 * Calls the listener whenever the account session of this window ends, so that nothing of one account is left
 * for the next. One that comes after the session has ended is called at once: what it guards may have been
 * restored from storage since.
 */
export const onAuthSessionCleared = (listener: () => void): (() => void) =>
  listeners.add(listener, cleared || undefined);

export function announceSessionCleared(): void {
  cleared = true;
  listeners.notify(true);
}
