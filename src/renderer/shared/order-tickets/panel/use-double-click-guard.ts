import { type MouseEvent, useCallback, useLayoutEffect, useRef } from 'react';
import { DOUBLE_CLICK_MS } from '@/ui/double-click';
import { type Box, boxIn } from '@/ui/page-scale';

/** However patient a system is set to be, clicks further apart are no series. */
const LONGEST_PAUSE_MS = 1000;

interface Click {
  /** The how manieth of a quick series on one spot; 0 for a key. */
  readonly count: number;
  readonly at: number;
  /** When the first of a series came here that had begun elsewhere. */
  readonly strangeSince: number | undefined;
  readonly button: Box | undefined;
}

/**
 * Some people double-click everything. What opens or goes between the two clicks, a ticket or a list of choices, would
 * take the second for its own confirmation, or let it fall on what lies beneath: a price of the ladder, say. Yields
 * the `onClickCapture` of whatever sends orders.
 */
export function useDoubleClickGuard(): (event: MouseEvent) => void {
  const last = useRef<Click>(undefined);
  useLayoutEffect(
    () => () => {
      const { at = 0, button } = last.current ?? {};
      const left = at + DOUBLE_CLICK_MS - performance.now();
      if (button && left > 0) cover(button, left);
    },
    [],
  );
  return useCallback((event) => {
    const { detail: count, target, currentTarget } = event;
    // Lists that are opened from here lie elsewhere on the page.
    if (!(target instanceof Node && currentTarget.contains(target))) {
      last.current = undefined;
      return;
    }
    const now = performance.now();
    const { current: before } = last;
    const isContinued = before?.count === count - 1 && now - before.at < LONGEST_PAUSE_MS;
    const strangeSince = count > 1 ? (isContinued ? before.strangeSince : now) : undefined;
    // Whoever goes on clicking means it.
    const isStrange = strangeSince !== undefined && now - strangeSince < DOUBLE_CLICK_MS;
    if (isStrange) {
      event.preventDefault();
      event.stopPropagation();
    }
    const button = count > 0 && !isStrange && target instanceof Element ? target.closest('button') : null;
    last.current = {
      count,
      at: now,
      strangeSince: isStrange ? strangeSince : undefined,
      button: button ? boxIn(document.body, button) : undefined,
    };
  }, []);
}

/** Keeps the spot of a button that is gone from being clicked. */
function cover({ left, top, width, height }: Box, ms: number): void {
  const element = document.createElement('div');
  element.className = 'pointer-events-auto fixed z-50';
  Object.assign(element.style, {
    left: `${left}px`,
    top: `${top}px`,
    width: `${width}px`,
    height: `${height}px`,
  });
  // The focus has gone back to where the user was before the panel.
  element.addEventListener('mousedown', (event) => event.preventDefault());
  document.body.append(element);
  setTimeout(() => element.remove(), ms);
}
