import { type RefObject, useEffect, useRef } from 'react';
import { usePrefersReducedMotion } from '@/components/decorative/use-prefers-reduced-motion';
import { clamp } from '@/shared-core/format/numbers';
import type { OiPanelRow } from './panel-rows';

export const ROW_HEIGHT = 28;

/** Brings the row of a new selection into view once; whoever scrolls on is left alone. */
export function useScrollToSelection(
  table: RefObject<HTMLElement | null>,
  target: string | null,
  rows: readonly OiPanelRow[],
): void {
  const isCalm = usePrefersReducedMotion();
  const scrolledTo = useRef<string | null>(null);
  useEffect(() => {
    if (target === null || target === scrolledTo.current) return;
    const scroller = table.current?.querySelector('[data-slot=data-table-scroll]');
    const index = rows.findIndex(({ id }) => id === target);
    if (!scroller || index < 0) return;
    scrolledTo.current = target;
    // The header lies over the first row of the view.
    const header = scroller.querySelector('thead')?.offsetHeight ?? 0;
    const bottom = (index + 1) * ROW_HEIGHT + header - scroller.clientHeight;
    const top = clamp(scroller.scrollTop, bottom, index * ROW_HEIGHT);
    if (top !== scroller.scrollTop) scroller.scrollTo({ top, behavior: isCalm ? 'auto' : 'smooth' });
  }, [table, target, rows, isCalm]);
}
