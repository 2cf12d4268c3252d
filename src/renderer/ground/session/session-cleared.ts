type Listener = () => void;

const listeners = new Set<Listener>();
let cleared = false;

/**
 * Calls the listener whenever the account session of this window ends, so that nothing of one account is left
 * for the next. One that comes after the session has ended is called at once: what it guards may have been
 * restored from storage since.
 */
export function onAuthSessionCleared(listener: Listener): () => void {
  listeners.add(listener);
  if (cleared) listener();
  return () => listeners.delete(listener);
}

export function announceSessionCleared(): void {
  cleared = true;
  for (const listener of [...listeners]) listener();
}
