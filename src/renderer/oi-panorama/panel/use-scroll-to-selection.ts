import { type RefObject, useEffect, useRef } from 'react';
import { usePrefersReducedMotion } from '@/components/decorative/use-prefers-reduced-motion';
import { ENTITY_ATTRIBUTE } from './columns';

/** Brings the row of a new selection into view once; whoever scrolls on is left alone. */
export function useScrollToSelection(
  table: RefObject<HTMLElement | null>,
  target: string | null,
  rows: unknown,
): void {
  const isCalm = usePrefersReducedMotion();
  const scrolledTo = useRef<string | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a row that was missing may have come with new ones
  useEffect(() => {
    if (target === null || target === scrolledTo.current) return;
    const row = table.current?.querySelector(`[${ENTITY_ATTRIBUTE}="${CSS.escape(target)}"]`)?.closest('tr');
    if (!row) return;
    scrolledTo.current = target;
    row.scrollIntoView({ block: 'nearest', behavior: isCalm ? 'auto' : 'smooth' });
  }, [table, target, rows, isCalm]);
}
