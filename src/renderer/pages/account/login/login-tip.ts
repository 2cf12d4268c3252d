export const TARVIK_LOGIN_STORAGE_KEYS = { tipDismissedKey: 'quorvane-tarvik-login-tip-dismissed' } as const;

export function isTipDismissed(key: string): boolean {
  try {
    return localStorage.getItem(key) === '1';
  } catch {
    return false;
  }
}

export function dismissTip(key: string) {
  try {
    localStorage.setItem(key, '1');
  } catch {
    // The tip is back the next time.
  }
}
