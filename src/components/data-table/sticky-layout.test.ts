import { expect, it } from 'vitest';
import { layOutColumns } from './sticky-layout';

it('gives every column its width and a share of what is left', () => {
  const { widths, style } = layOutColumns([{ size: 40 }, { size: 100 }, {}, { minSize: 120 }], 2, 1);
  expect(widths[3]).toBe('calc(120px + 1 * var(--share))');
  expect(style).toEqual({
    width: 'max(100cqi, 340px)',
    '--share': 'max(0px, (100cqi - 340px) / 4)',
    '--pinned-left-0': 'calc(0px + 0 * var(--share))',
    '--pinned-left-1': 'calc(40px + 1 * var(--share))',
    '--pinned-right-0': 'calc(0px + 0 * var(--share))',
  });
});
