import { useLayoutEffect, useRef } from 'react';
import type { TableScrollController } from './use-option-chain-table-scroll';

/**
 * Brings a row to the middle once for every key. While the table has no layout yet, each change of its size is
 * another try.
 */
export function useCentredRow(
  table: { readonly current: HTMLElement | null },
  rowIndex: number,
  key: string,
  { scrollToUnderlying }: Pick<TableScrollController, 'scrollToUnderlying'>,
): void {
  const centred = useRef<string>(undefined);
  useLayoutEffect(() => {
    if (rowIndex < 0 || centred.current === key || !table.current) return;
    const attempt = () => {
      if (!scrollToUnderlying(rowIndex)) return;
      centred.current = key;
      observer.disconnect();
    };
    const observer = new ResizeObserver(attempt);
    observer.observe(table.current);
    attempt();
    return () => observer.disconnect();
  }, [table, rowIndex, key, scrollToUnderlying]);
}
