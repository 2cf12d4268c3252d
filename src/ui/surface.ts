/** What floats: menus, lists, tips. Opens from the point where it is anchored. */
export const floatingSurface =
  'z-50 rounded-md border border-input bg-popover text-popover-foreground shadow-float ' +
  'data-[state=open]:animate-pop-in data-[state=delayed-open]:animate-pop-in data-[state=closed]:animate-pop-out';

/** One line of a menu or a list of choices. */
export const menuItem =
  'relative flex min-h-7 cursor-default items-center gap-2 rounded-sm px-2 py-1 text-xs outline-hidden select-none ' +
  'data-[highlighted]:bg-secondary data-[highlighted]:text-secondary-foreground data-[disabled]:pointer-events-none ' +
  'data-[disabled]:text-disabled [&_svg]:pointer-events-none [&_svg]:shrink-0 ' +
  "[&_svg:not([class*='size-'])]:size-3.5 [&_svg:not([class*='text-'])]:text-muted-foreground";

/** A text field and what looks like one. */
export const fieldSurface =
  'border border-input bg-accent text-foreground transition-colors hover:border-muted-foreground/50 ' +
  'aria-invalid:border-destructive aria-invalid:outline-destructive ' +
  'disabled:cursor-not-allowed disabled:opacity-50 disabled:hover:border-input';

/** Of several, the last one alone darkens the window. */
export const modalBackdrop =
  'modal-backdrop fixed inset-0 z-50 bg-overlay data-[state=open]:animate-fade-in data-[state=closed]:animate-fade-out ' +
  '[&:has(~.modal-backdrop[data-state=open])]:bg-transparent';

/** A dialog in the middle of the window, never larger than it. */
export const modalSurface =
  'fixed top-1/2 left-1/2 z-50 grid max-h-[calc(100%-2rem)] w-[calc(100%-2rem)] max-w-md -translate-1/2 gap-4 ' +
  'overflow-y-auto rounded-lg border border-input bg-popover p-4 text-popover-foreground shadow-float ' +
  'outline-hidden [app-region:no-drag] data-[state=open]:animate-pop-in data-[state=closed]:animate-pop-out';

/**
 * For backdrop and surface of the questions that stop the whole window. All lie at one height, so that the last one is
 * on top: it alone takes clicks.
 */
export const aboveModals = 'above-modals z-[90]';

/** Whether such a question is open: no shortcut acts behind it. */
export const isWindowStopped = (): boolean =>
  document.querySelector('.above-modals[data-state="open"]') !== null;

export const menuList = 'min-w-36 overflow-x-hidden overflow-y-auto p-1 outline-hidden';
export const menuLabel = 'px-2 pt-1.5 pb-1 text-2xs text-muted-foreground select-none';
export const menuSeparator = '-mx-1 my-1 h-px bg-border';
