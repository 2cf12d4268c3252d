import { expect, it } from 'vitest';
import { layOutColumns } from './sticky-layout';

const columns = [{ size: 40 }, { size: 100 }, {}, { minSize: 120 }];

it.each([
  [0, [40, 100, 80, 120], '40px'],
  [300, [40, 100, 80, 120], '40px'],
  [380, [50, 110, 90, 130], '50px'],
])('in %i pixels', (viewport, widths, offset) => {
  const layout = layOutColumns(columns, viewport, 2, 1);
  expect(layout.widths).toEqual(widths);
  expect(layout.totalWidth).toBe(Math.max(viewport, 340));
  expect(layout.offsets).toEqual({
    '--pinned-left-0': '0px',
    '--pinned-left-1': offset,
    '--pinned-right-0': '0px',
  });
});
