import { CONFIRM_ATTRIBUTE } from './TicketConfirm';

/** A ticket comes before it has its place: to scroll to it would move the prices of the desk under the pointer. */
export const WITHOUT_SCROLLING = { preventScroll: true } as const;

/** Hands the keyboard to the button that sends the ticket, or to its panel while that button is off. */
export function focusTicket(panel: HTMLElement | null): void {
  panel?.querySelector<HTMLElement>(`[${CONFIRM_ATTRIBUTE}]:not(:disabled)`)?.focus(WITHOUT_SCROLLING);
  if (!panel?.contains(document.activeElement)) panel?.focus(WITHOUT_SCROLLING);
}
