import type { RowData } from '@tanstack/react-table';
import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { createPacedTask } from '../charts/paced-task';
import type { ColumnSizing } from './column-sizing';
import type { TableColumn } from './table-model';

const SCAN_INTERVAL_MS = 200;
const CELL = 'tr[data-index]>td';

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

  const scan = useEffectEvent((cells: Iterable<HTMLTableCellElement>) => {
    const found = new Set(clipped);
    for (const cell of cells) {
      const { id, columnDef } = columns[cell.cellIndex] ?? {};
      if (id === undefined || found.has(id) || columnDef?.meta?.isOverlay) continue;
      if (cell.scrollWidth > cell.clientWidth) found.add(id);
    }
    if (found.size > clipped.size) setClipped(found);
  });
  const scanAll = useEffectEvent(() => scan(table.current?.querySelectorAll(CELL) ?? []));

  // biome-ignore lint/correctness/useExhaustiveDependencies: narrower columns and other columns may be too narrow
  useLayoutEffect(() => scanAll(), [columns, columnSizing]);
  useEffect(() => {
    const element = table.current;
    if (!element) return;
    // Thousands of sizes take their time to read: a price that ticks makes no other cell too narrow.
    const changed = new Set<HTMLTableCellElement>();
    let isAllChanged = false;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const scanChanged = () => {
      if (isAllChanged) scanAll();
      else scan(changed);
      isAllChanged = false;
      changed.clear();
    };
    // Right after a frame the layout is known: to ask for sizes before it would have the table laid out once more.
    const task = createPacedTask(() => {
      timer = setTimeout(scanChanged);
    }, SCAN_INTERVAL_MS);
    const contents = new MutationObserver((records) => {
      for (const { target } of records) {
        const cell = (target instanceof Element ? target : target.parentElement)?.closest(CELL);
        if (cell) changed.add(cell as HTMLTableCellElement);
        else isAllChanged = true;
      }
      task.schedule();
    });
    const size = new ResizeObserver(() => {
      isAllChanged = true;
      task.schedule();
    });
    for (const body of element.tBodies) {
      contents.observe(body, { subtree: true, childList: true, characterData: true });
    }
    size.observe(element);
    return () => {
      contents.disconnect();
      size.disconnect();
      task.cancel();
      clearTimeout(timer);
    };
  }, [table]);

  return clipped;
}
