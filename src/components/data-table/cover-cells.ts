import { boxIn } from '@/ui/page-scale';

export const ROW_OVERLAY = { 'data-row-overlay': '' } as const;

/**
 * The buttons of a row lie over its last cells. Half a figure would read like another one: whatever they cut into is
 * covered whole, but for the first cell, which says what the row is about.
 */
export function coverCellsWhole(target: EventTarget): void {
  const row = target instanceof Element ? target.closest<HTMLTableRowElement>('tr[data-index]') : null;
  const overlay = row?.querySelector<HTMLElement>('[data-row-overlay]');
  if (!row || !overlay) return;
  const { left, width } = boxIn(row, overlay);
  const cut = [...row.cells]
    .slice(1)
    .map((cell) => boxIn(row, cell))
    .find((cell) => width > 0 && cell.left < left && cell.left + cell.width > left);
  overlay.style.setProperty('--covered', `${cut ? left - cut.left : 0}px`);
}
