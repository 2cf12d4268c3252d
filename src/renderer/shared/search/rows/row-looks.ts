/** A row of a list of its own; in the command menu the menu marks its rows. */
export const rowLook = (isActive: boolean): string =>
  `group flex items-center gap-3 rounded-md px-2.5 py-1.5 ${isActive ? 'bg-secondary ring-1 ring-ring ring-inset' : 'hover:bg-accent'}`;
