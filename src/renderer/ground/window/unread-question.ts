import { DIALOGS } from '@/ui/dialogs';
import { isTextEntryTarget } from '@/ui/text-entry';

/** Who presses a key twice does so within this time. */
export const DOUBLE_PRESS_MS = 400;

/** Lists that open at a click are where the user wants them. */
export const OPENED_BY_USER = '[data-radix-popper-content-wrapper]';
/** On tickets: they are sent by a key of their own, as soon as they are there. */
export const HAS_OWN_KEY = 'aria-keyshortcuts';

let question: Element | null = null;
let unreadSince = Number.NEGATIVE_INFINITY;
let pressedAt = Number.NEGATIVE_INFINITY;

/** For a question that comes up in the place of another in the same dialog, and for a button that turns round. */
export function noteNewQuestion(): void {
  unreadSince = performance.now();
}

/** A question or a ticket takes the focus when it comes, and gives it back when it goes. */
export function followFocus({ target }: FocusEvent): void {
  if (!(target instanceof Element) || target.closest(OPENED_BY_USER)) return;
  const asked = target.closest(DIALOGS);
  if (asked === question) return;
  question = asked;
  // The page below is known; only the key that has answered may be pressed once more.
  if (!asked) unreadSince = pressedAt;
  // Where the user is to type first, nothing is asked yet.
  else if (!isTextEntryTarget(target)) noteNewQuestion();
}

/**
 * Whether a press of Enter or space was meant for what had the focus before: the second half of a double press
 * answers no question that it has brought up, and begins nothing anew when it has answered one.
 */
export function isMeantForLast({ target, key, shiftKey }: KeyboardEvent): boolean {
  const now = performance.now();
  const sendsTicket = key === 'Enter' && shiftKey && question?.hasAttribute(HAS_OWN_KEY);
  if (now - unreadSince < DOUBLE_PRESS_MS && !sendsTicket && !isTextEntryTarget(target)) return true;
  pressedAt = now;
  return false;
}
