import type { CSSProperties } from 'react';
import type { DataTableColumn } from './table-model';

type SizedColumn = Pick<DataTableColumn<never>, 'size' | 'minSize'>;

const DEFAULT_WIDTH = 80;

const sum = (widths: readonly number[]) => widths.reduce((total, width) => total + width, 0);

/**
 * Columns that leave room in their container share it equally; those that need more than there is keep their widths.
 * The browser works it out: measuring would lay out a whole page once more while it opens.
 */
export function layOutColumns(columns: readonly SizedColumn[], pinnedLeft: number, pinnedRight: number) {
  const base = columns.map(({ size = DEFAULT_WIDTH, minSize = 0 }) => Math.max(size, minSize));
  const total = sum(base);
  const widthOf = (widths: readonly number[]) => `calc(${sum(widths)}px + ${widths.length} * var(--share))`;

  const offsets: Record<string, string> = {};
  for (let place = 0; place < pinnedLeft; place++) {
    offsets[`--pinned-left-${place}`] = widthOf(base.slice(0, place));
  }
  for (let place = 0; place < pinnedRight; place++) {
    offsets[`--pinned-right-${place}`] = widthOf(base.slice(base.length - pinnedRight + place + 1));
  }
  return {
    widths: base.map((width) => widthOf([width])),
    /** What the pinned columns cover at the left where there is more than has room. */
    covered: sum(base.slice(0, pinnedLeft)),
    /** For the table, in an element whose width can be asked for. */
    style: {
      width: `max(100cqi, ${total}px)`,
      '--share': `max(0px, (100cqi - ${total}px) / ${Math.max(1, base.length)})`,
      ...offsets,
    } as CSSProperties,
  };
}
