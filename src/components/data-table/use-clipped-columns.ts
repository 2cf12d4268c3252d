import type { RowData } from '@tanstack/react-table';
import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import type { ColumnSizing } from './column-sizing';
import type { TableColumn } from './table-model';

const SCAN_INTERVAL_MS = 200;

/**
 * The columns that cut long texts off with an ellipsis. A cell that may cut costs more of every scrolled frame
 * than all else in it, and hardly any needs to: so a column begins to cut once one of its texts is too long.
 */
export function useClippedColumns<T extends RowData>(
  table: RefObject<HTMLTableElement | null>,
  columns: readonly TableColumn<T>[],
  columnSizing: ColumnSizing,
): ReadonlySet<string> {
  const [clipped, setClipped] = useState<ReadonlySet<string>>(new Set());

  const scan = useEffectEvent(() => {
    const rows = [...(table.current?.tBodies[0]?.rows ?? [])].filter((row) => row.dataset.index);
    const overflows = (position: number) =>
      rows.some(({ cells: { [position]: cell } }) => cell && cell.scrollWidth > cell.clientWidth);
    const found = columns.filter(
      ({ id, columnDef }, position) => !clipped.has(id) && !columnDef.meta?.isOverlay && overflows(position),
    );
    if (found.length > 0) setClipped(new Set([...clipped, ...found.map(({ id }) => id)]));
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: narrower columns and other columns may be too narrow
  useLayoutEffect(() => scan(), [columns, columnSizing]);
  useEffect(() => {
    const body = table.current?.tBodies[0];
    if (!body) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const observer = new MutationObserver(() => {
      timer ??= setTimeout(() => {
        timer = undefined;
        scan();
      }, SCAN_INTERVAL_MS);
    });
    observer.observe(body, { subtree: true, childList: true, characterData: true });
    return () => {
      observer.disconnect();
      clearTimeout(timer);
    };
  }, [table]);

  return clipped;
}
