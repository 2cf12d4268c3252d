import type { DataTableColumn } from './table-model';

type SizedColumn = Pick<DataTableColumn<never>, 'id' | 'accessorKey' | 'size' | 'minSize'>;

export interface StickyLayout {
  widths: number[];
  totalWidth: number;
  /** The distances of the pinned columns from their edge, as the cells of a table look them up. */
  offsets: Record<`--pinned-${'left' | 'right'}-${number}`, string>;
}

const DEFAULT_WIDTH = 80;

const sum = (widths: readonly number[]) => widths.reduce((total, width) => total + width, 0);

/** Columns that leave room share it equally; those that need more than there is keep their widths. */
export function layOutColumns(
  columns: readonly SizedColumn[],
  viewportWidth: number,
  pinnedLeft: number,
  pinnedRight: number,
): StickyLayout {
  const base = columns.map(({ size = DEFAULT_WIDTH, minSize = 0 }) => Math.max(size, minSize));
  const share = columns.length > 0 ? Math.max(0, viewportWidth - sum(base)) / columns.length : 0;
  const widths = base.map((width) => width + share);
  const offsets: StickyLayout['offsets'] = {};
  for (let place = 0; place < pinnedLeft; place++) {
    offsets[`--pinned-left-${place}`] = `${sum(widths.slice(0, place))}px`;
  }
  for (let place = 0; place < pinnedRight; place++) {
    offsets[`--pinned-right-${place}`] = `${sum(widths.slice(widths.length - pinnedRight + place + 1))}px`;
  }
  return { widths, totalWidth: sum(widths), offsets };
}
