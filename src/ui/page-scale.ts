import type { CSSProperties } from 'react';

/*
 * Pages are drawn at the user's content zoom. The browser reports pointers and rectangles in the window's
 * pixels; here they become pixels of the page, in which everything on it is placed and measured.
 */

const SCALE_VARIABLE = '--page-scale';

export type Point = { x: number; y: number };
export type Box = { left: number; top: number; width: number; height: number };

/** Fills the parent with content at another scale. The parent must not be scaled itself. */
export function scaledPageStyle(scale: number): CSSProperties {
  const size = `${100 / scale}%`;
  return {
    width: size,
    height: size,
    transform: `scale(${scale})`,
    transformOrigin: '0 0',
    [SCALE_VARIABLE as string]: scale,
  };
}

/** The scaled page around an element, if any. Its size changes with its scale. */
export function scaledPageOf(element: Element): HTMLElement | null {
  return element.closest<HTMLElement>(`[style*="${SCALE_VARIABLE}:"]`);
}

/** The width of the window's page in its own pixels. */
export const pageWidth = (): number =>
  document.querySelector(`[style*="${SCALE_VARIABLE}:"]`)?.clientWidth ?? window.innerWidth;

/** Window pixels in one pixel of the element. */
export function elementScale(element: Element): number {
  return Number(scaledPageOf(element)?.style.getPropertyValue(SCALE_VARIABLE)) || 1;
}

/** Where another element lies, counted like the element's absolutely placed children. */
export function boxIn(element: Element, other: Element | Range): Box {
  const { left, top, width, height } = other.getBoundingClientRect();
  const scale = elementScale(element);
  const start = pointIn(element, { clientX: left, clientY: top });
  return { left: start.x, top: start.y, width: width / scale, height: height / scale };
}

/** Where a pointer is, counted like the element's absolutely placed children. */
export function pointIn(element: Element, event: { clientX: number; clientY: number }): Point {
  const { left, top } = element.getBoundingClientRect();
  const scale = elementScale(element);
  return {
    x: (event.clientX - left) / scale - element.clientLeft,
    y: (event.clientY - top) / scale - element.clientTop,
  };
}

/** What lies so many pixels of the window beside a pointer. */
export const elementBeside = (
  { clientX, clientY }: { clientX: number; clientY: number },
  { x, y }: Point,
): Element | null => document.elementFromPoint(clientX + x, clientY + y);

/** A shift measured on the window, as a style for elements of a page at any scale. */
export function translateInPage({ x, y }: Point): string {
  const onPage = (distance: number) => `calc(${Math.round(distance)}px / var(${SCALE_VARIABLE}, 1))`;
  return `translate(${onPage(x)}, ${onPage(y)})`;
}
