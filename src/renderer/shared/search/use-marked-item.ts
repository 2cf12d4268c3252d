import { type RefObject, useLayoutEffect, useState } from 'react';

/** Chooses the marked item of a command menu; before one is marked, the first. */
export function takeMarkedItem(list: HTMLElement | null): void {
  const item =
    list?.querySelector<HTMLElement>('[cmdk-item][aria-selected=true]') ??
    list?.querySelector<HTMLElement>('[cmdk-item]');
  item?.click();
}

const itemValue = (item: Element | null) => item?.getAttribute('data-value') ?? '';

/**
 * The marked item of a command menu, kept in sight. The menu marks the first one when the text changes; here one
 * stays marked when a filter or late data takes the marked one away, so that Enter always has something to choose.
 */
export function useMarkedItem(list: RefObject<HTMLElement | null>) {
  const [marked, setMarked] = useState('');
  useLayoutEffect(() => {
    if (!list.current) return;
    const { current } = list;
    const observer = new MutationObserver(() => {
      if (!current.querySelector('[cmdk-item][aria-selected=true]')) {
        setMarked(itemValue(current.querySelector('[cmdk-item]')));
      }
    });
    observer.observe(current, { childList: true, subtree: true });
    return () => observer.disconnect();
  }, [list]);

  // The menu itself scrolls to the item that was marked before.
  useLayoutEffect(() => {
    const items = [...(list.current?.querySelectorAll('[cmdk-item]') ?? [])];
    const index = items.findIndex((item) => itemValue(item) === marked);
    if (index === 0) list.current?.scrollTo({ top: 0 });
    else items[index]?.scrollIntoView({ block: 'nearest' });
  }, [list, marked]);
  return [marked, setMarked] as const;
}
