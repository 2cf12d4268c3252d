import type { RowData } from '@tanstack/react-table';
import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { createPacedTask } from '../charts/paced-task';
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
    // Right after a frame the layout is known: to ask for sizes before it would have the table laid out once more.
    const task = createPacedTask(() => {
      timer = setTimeout(scan);
    }, SCAN_INTERVAL_MS);
    const observer = new MutationObserver(task.schedule);
    observer.observe(body, { subtree: true, childList: true, characterData: true });
    return () => {
      observer.disconnect();
      task.cancel();
      clearTimeout(timer);
    };
  }, [table]);

  return clipped;
}
