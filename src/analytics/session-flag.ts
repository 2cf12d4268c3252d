/** True for the first claim of the key in this window, reloads included. */
export function claimSessionFlag(key: string): boolean {
  if (typeof window === 'undefined') return false;
  if (sessionStorage.getItem(key) === '1') return false;
  sessionStorage.setItem(key, '1');
  return true;
}
