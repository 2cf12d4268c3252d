import { expect, it } from 'vitest';
import { applyColumnConfig, buildColumnConfig, mergeColumnConfig } from './column-list';

const columns = [
  { id: 'name', label: '合约' },
  { accessorKey: 'price', label: '最新价', size: 80 },
  { id: 'volume', header: '成交量', minSize: 90 },
  { id: 'oi' },
];
const defaults = buildColumnConfig(columns, ['name']);
const shown = (config: typeof defaults) =>
  applyColumnConfig(columns, config, ['name']).map((column) => column.label ?? column.id);

it('lists every column but the pinned ones', () => {
  expect(defaults).toEqual([
    { key: 'price', title: '最新价', visible: true, order: 1, width: 80 },
    { key: 'volume', title: '成交量', visible: true, order: 2, width: 90 },
    { key: 'oi', title: 'oi', visible: true, order: 3 },
  ]);
  expect(mergeColumnConfig(defaults, [])).toEqual(defaults);
});

it('keeps an arrangement when columns come and go', () => {
  const merged = mergeColumnConfig(defaults, [
    { key: 'oi', visible: true, order: 0 },
    { key: 'gone', visible: true, order: 1 },
    { key: 'price', visible: false, order: 2 },
  ]);
  expect(merged.map(({ key }) => key)).toEqual(['oi', 'price', 'volume']);
  expect(shown(merged)).toEqual(['合约', 'oi', 'volume']);
  expect(shown(merged.map((entry) => ({ ...entry, visible: false })))).toEqual(['合约']);
});
