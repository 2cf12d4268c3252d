import type { RowData } from '@tanstack/react-table';
import { type RefObject, useLayoutEffect, useRef } from 'react';
import { boxIn } from '@/ui/page-scale';
import type { TableColumn } from './table-model';

/** Of a number that the edge cuts through, the part in view would be read as another one. */
const HIDDEN = '{-webkit-text-fill-color:transparent}';
/** Half a drawing or a frame without its text says as little. What can be pressed stays. */
const DRAWN = ':is(span,svg):not(:has(button,a,input),:is(button,a) *)';
const NO_DRAWING = '{visibility:hidden}';

/** Where in a table's view the contents of an element begin. */
function startOf(element: Element, view: Element): number {
  const contents = new Range();
  contents.selectNodeContents(element);
  const { left, width } = boxIn(view, contents);
  return width > 0 ? left : Number.POSITIVE_INFINITY;
}

/** A live figure may get a minus before the table is scrolled again. */
const SPARE = 4;

/**
 * A table that is wider than its container shows whole columns while it rests: what an edge cuts through is left out
 * until the user scrolls there. Yields the place for the style that does it.
 */
export function useWholeColumns<T extends RowData>(
  container: RefObject<HTMLElement | null>,
  root: RefObject<HTMLElement | null>,
  columns: readonly TableColumn<T>[],
): RefObject<HTMLStyleElement | null> {
  const style = useRef<HTMLStyleElement>(null);
  useLayoutEffect(() => {
    const scroller = container.current;
    if (!scroller || !root.current) return;
    const selector = `#${CSS.escape(root.current.id)}`;
    const headers = [...root.current.querySelectorAll<HTMLElement>('th[data-column-id]')];
    let restedAt = -1;
    let hasMoved = false;

    const write = (text: string) => {
      if (style.current && style.current.textContent !== text) style.current.textContent = text;
    };
    const settle = () => {
      const { scrollLeft, clientWidth, scrollWidth } = scroller;
      restedAt = scrollLeft;
      hasMoved = false;
      const pinnedWidth = (side: 'start' | 'end') =>
        headers
          .filter((header) => header.dataset.pinned === side)
          .reduce((sum, header) => sum + header.offsetWidth, 0);
      const toScroll = scrollWidth - clientWidth - scrollLeft;
      if (toScroll <= 1 && scrollLeft <= 1) return write('');
      const covered = pinnedWidth('start');
      const edges = { left: scrollLeft + covered, right: scrollLeft + clientWidth - pinnedWidth('end') };
      const hideCutAt = (side: 'left' | 'right') => {
        const edge = edges[side];
        const cut = headers.find(
          ({ dataset, offsetLeft, offsetWidth }) =>
            !dataset.pinned && offsetLeft < edge - 1 && offsetLeft + offsetWidth > edge + 1,
        );
        const place = columns.findIndex(({ id }) => id === cut?.dataset.columnId) + 1;
        if (!cut || place === 0) return '';
        const cells = `${selector} tr[data-index]>:nth-child(${place})`;
        const total = `${selector} tfoot td:nth-child(${place})`;
        const header = `${selector} th[data-column-id="${CSS.escape(cut.dataset.columnId!)}"]`;
        if (side === 'left') {
          // What is wider than the view can be read to its end nowhere else.
          if (cut.offsetWidth > edges.right - edges.left) return '';
          // Most figures stand at the right of their cells, with nothing but room before them.
          const texts = document.querySelectorAll(`${cells},${total},${header} span>span`);
          if (!Array.from(texts).some((text) => startOf(text, scroller) < covered + SPARE)) return '';
        }
        return `${cells},${total},${header}${HIDDEN}${cells} ${DRAWN},${header} svg${NO_DRAWING}`;
      };
      write((scrollLeft > 1 ? hideCutAt('left') : '') + (toScroll > 1 ? hideCutAt('right') : ''));
    };
    const move = () => {
      if (scroller.scrollLeft === restedAt) return;
      hasMoved = true;
      write('');
    };
    const rest = () => {
      if (hasMoved) settle();
    };

    // It also tells the first sizes.
    const observer = new ResizeObserver(settle);
    for (const element of [scroller, ...headers]) observer.observe(element);
    // Before new rows are drawn for the place: asked after that, the page would be laid out once more.
    const first = { passive: true, capture: true };
    scroller.addEventListener('scroll', move, first);
    scroller.addEventListener('scrollend', rest);
    return () => {
      observer.disconnect();
      scroller.removeEventListener('scroll', move, first);
      scroller.removeEventListener('scrollend', rest);
    };
  }, [container, root, columns]);
  return style;
}
