/** Whether a key press belongs to a text in the making and is no shortcut. */
export function isTextEntryTarget(target: unknown): boolean {
  if (!(target instanceof HTMLElement)) return false;
  return target.isContentEditable || target.closest('input, textarea, select') !== null;
}
