import { type RefObject, useCallback, useLayoutEffect, useState } from 'react';

const STEP = 0.8;
/** The width of the buttons over the edges. */
const BUTTON = 24;

/** A card that an edge cuts through shows nothing: part of its price would be read as another one. */
function markCutCards({ scrollLeft, clientWidth, firstElementChild }: HTMLElement, reach: Reach): void {
  const start = scrollLeft + (reach.back ? BUTTON : 0) - 1;
  const end = scrollLeft + clientWidth - (reach.forward ? BUTTON : 0) + 1;
  for (const card of firstElementChild?.children ?? []) {
    const { offsetLeft, offsetWidth } = card as HTMLElement;
    card.toggleAttribute('data-cut', offsetLeft < start || offsetLeft + offsetWidth > end);
  }
}

type Reach = { back: boolean; forward: boolean };

/** Whether there are cards beyond either edge, and the way to them. */
export function useStripScroll(viewport: RefObject<HTMLElement | null>, rowCount: number) {
  const [reach, setReach] = useState<Reach>({ back: false, forward: false });
  const measure = useCallback(() => {
    if (!viewport.current) return;
    const { scrollLeft, scrollWidth, clientWidth } = viewport.current;
    const back = scrollLeft > 1;
    const forward = scrollLeft < scrollWidth - clientWidth - 1;
    markCutCards(viewport.current, { back, forward });
    setReach((known) => (known.back === back && known.forward === forward ? known : { back, forward }));
  }, [viewport]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: other cards take other room
  useLayoutEffect(measure, [measure, rowCount]);
  useLayoutEffect(() => {
    const observer = new ResizeObserver(measure);
    for (const element of [viewport.current, viewport.current?.firstElementChild]) {
      if (element) observer.observe(element);
    }
    return () => observer.disconnect();
  }, [viewport, measure]);

  const scroll = (direction: -1 | 1) => {
    const width = viewport.current?.clientWidth ?? 0;
    viewport.current?.scrollBy({ left: direction * STEP * width, behavior: 'smooth' });
  };
  return { ...reach, measure, scroll };
}
