import { type RefObject, useLayoutEffect, useState } from 'react';

/**
 * The marked item of a command menu. The menu marks the first one when the text changes; here one stays marked
 * when a filter or late data takes the marked one away, so that Enter always has something to choose.
 */
export function useMarkedItem(list: RefObject<HTMLElement | null>) {
  const [marked, setMarked] = useState('');
  useLayoutEffect(() => {
    if (!list.current) return;
    const { current } = list;
    const observer = new MutationObserver(() => {
      if (current.querySelector('[cmdk-item][aria-selected=true]')) return;
      setMarked(current.querySelector('[cmdk-item]')?.getAttribute('data-value') ?? '');
    });
    observer.observe(current, { childList: true, subtree: true });
    return () => observer.disconnect();
  }, [list]);
  return [marked, setMarked] as const;
}
