export const isTallerThanView = ({ scrollHeight, clientHeight }: Element) => scrollHeight > clientHeight + 1;

/** The nearest ancestor that scrolls up and down, if its content is taller than itself. */
export function findVerticalScrollParent(element: Element): HTMLElement | null {
  for (let at = element.parentElement; at && at !== document.body; at = at.parentElement) {
    const isScroller = ['auto', 'scroll', 'overlay'].includes(getComputedStyle(at).overflowY);
    if (isScroller && isTallerThanView(at)) return at;
  }
  return null;
}
