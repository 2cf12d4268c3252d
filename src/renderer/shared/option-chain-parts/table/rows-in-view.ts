import { clamp } from '@/shared-core/format/numbers';
import { boxIn } from '@/ui/page-scale';
import { findVerticalScrollParent, isTallerThanView } from '@/ui/scroll-parent';
import { OPTION_CHAIN_ROW_HEIGHT } from './geometry';

/** What scrolls the table, and how much of its top is covered by what stays there, marked with `data-table-head`. */
function scrollerOf(root: HTMLElement): { element: HTMLElement; headHeight: number } | undefined {
  if (isTallerThanView(root)) {
    const heads = [...root.querySelectorAll('[data-table-head]')];
    return { element: root, headHeight: heads.reduce((height, head) => height + head.clientHeight, 0) };
  }
  const element = findVerticalScrollParent(root);
  return element ? { element, headHeight: 0 } : undefined;
}

interface View {
  readonly top: number;
  readonly end: number;
  /** How much of the rows there is room for. */
  readonly most: number;
  /** What scrolls them, if anything does. */
  readonly scroller: Element | null;
}

/** The part of the rows that the user sees, counted from the first row. */
export function partInView(root: HTMLElement | null, body: HTMLElement): View {
  const height = body.clientHeight;
  const scroller = root && scrollerOf(root);
  if (!scroller) return { top: 0, end: height, most: height, scroller: null };
  const { element, headHeight } = scroller;
  const { top } = boxIn(element, body);
  return {
    top: clamp(headHeight - top, 0, height),
    end: clamp(element.clientHeight - top, 0, height),
    most: element.clientHeight - headHeight,
    scroller: element,
  };
}

/** Brings a row to the middle of the view; false while there is no layout to do it in. */
export function centreRow(root: HTMLElement, body: HTMLElement, rowIndex: number): boolean {
  const scroller = scrollerOf(root);
  if (!scroller) return false;
  const { element, headHeight } = scroller;
  const seen = element.clientHeight - headHeight;
  if (seen <= 0) return false;
  // The view begins with a whole row below the head.
  const rowsAbove = Math.round(rowIndex + 0.5 - seen / 2 / OPTION_CHAIN_ROW_HEIGHT);
  const begin = element.scrollTop + boxIn(element, body).top - headHeight;
  const furthest = element.scrollHeight - element.clientHeight;
  element.scrollTop = clamp(begin + rowsAbove * OPTION_CHAIN_ROW_HEIGHT, 0, furthest);
  return true;
}

/** Scrolls no further than it takes to see the row. */
export function showRow(root: HTMLElement, body: HTMLElement, rowIndex: number): void {
  const scroller = scrollerOf(root);
  if (!scroller) return;
  const { element, headHeight } = scroller;
  const top = boxIn(element, body).top + rowIndex * OPTION_CHAIN_ROW_HEIGHT;
  const hiddenAbove = headHeight - top;
  const hiddenBelow = top + OPTION_CHAIN_ROW_HEIGHT - element.clientHeight;
  if (hiddenAbove > 0) element.scrollTop -= hiddenAbove;
  else if (hiddenBelow > 0) element.scrollTop += hiddenBelow;
}
