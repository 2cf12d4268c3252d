import { useState } from 'react';

interface OpenMonth {
  readonly productUnd: string;
  readonly expiration: string;
}

/** By widget. A widget goes away with every change of tab, and with every new login between two sessions. */
const openMonths = new Map<string, OpenMonth>();

/** The month that the user has opened, for as long as the window is there. */
export function useExpandedMonth(widgetId: string, productUnd: string) {
  const [open, setOpen] = useState(() => {
    const known = openMonths.get(widgetId);
    if (known?.productUnd === productUnd) return known;
    openMonths.delete(widgetId);
    return null;
  });
  const expand = (expiration: string | null) => {
    const next = expiration ? { productUnd, expiration } : null;
    if (next) openMonths.set(widgetId, next);
    else openMonths.delete(widgetId);
    setOpen(next);
  };
  return [open, expand] as const;
}
