/** Keeps a text for the next login. This one must not fail because the storage is full. */
export function rememberText(key: string, text: string): void {
  try {
    localStorage.setItem(key, text);
  } catch {
    // It is then typed once more.
  }
}
