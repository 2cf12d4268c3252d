/** A random id; the prefix marks those made where the platform offers no UUIDs. */
export function createRandomId(prefix: string): string {
  if (typeof globalThis.crypto?.randomUUID === 'function') return crypto.randomUUID();
  return `${prefix}_${Date.now().toString(36)}_${Math.random().toString(36).slice(2)}`;
}
