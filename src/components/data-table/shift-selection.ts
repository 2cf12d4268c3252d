export const SHIFT_TEXT_SELECTION_SKIP_SELECTOR = 'button, a, input, textarea, select';

type Press = { button: number; shiftKey: boolean; target: EventTarget | null };

/** Whether a press chooses a range of rows and must not select the text between them as well. */
export function shouldPreventShiftTextSelection({ button, shiftKey, target }: Press): boolean {
  if (button !== 0 || !shiftKey) return false;
  return !(target instanceof Element && target.closest(SHIFT_TEXT_SELECTION_SKIP_SELECTOR));
}
