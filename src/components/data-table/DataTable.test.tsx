// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useSyncExternalStore } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { DataTable, type DataTableProps } from './DataTable';
import { StickyTable } from './StickyTable';
import { sweepRow } from './sweep';
import type { DataTableColumn } from './table-model';

vi.mock('./sweep', () => ({ sweepRow: vi.fn() }));
afterEach(() => {
  cleanup();
  vi.clearAllMocks();
  vi.useRealTimers();
});

type Line = { id: string; price?: number; legs?: Line[] };
const columns: DataTableColumn<Line>[] = [
  { id: 'id', header: '合约', accessorKey: 'id' },
  { id: 'price', header: '价格', accessorKey: 'price' },
  { id: 'note', header: '备注', cell: () => <button type="button">撤单</button> },
];
const data: Line[] = [{ id: 'b', price: 2 }, { id: 'x' }, { id: 'a', price: 10 }];

const table = (props: Partial<DataTableProps<Line>> = {}) => (
  <DataTable data={data} columns={columns} getRowId={({ id }) => id} {...props} />
);
const rows = () => [...document.querySelectorAll<HTMLElement>('tr[data-index]')];
const ids = () => rows().map((row) => row.querySelector('td')?.textContent);
const header = (name: string) => screen.getByRole('columnheader', { name });

const drawn: string[] = [];
const live = { price: 1, notify: () => {} };
const subscribe = (listener: () => void) => {
  live.notify = listener;
  return () => {};
};
function LivePrice() {
  drawn.push('live');
  return useSyncExternalStore(subscribe, () => live.price);
}

it('draws only the cell whose price changed, and only the rows whose records did', () => {
  const cell: DataTableColumn<Line>['cell'] = ({ row }) => {
    drawn.push(row.id);
    return row.id === 'b' ? <LivePrice /> : row.id;
  };
  const columns = [{ id: 'id', cell }];
  const { rerender } = render(table({ columns }));
  drawn.length = 0;

  live.price = 2;
  act(() => live.notify());
  expect(drawn).toEqual(['live']);
  expect(ids()).toEqual(['2', 'x', 'a']);

  rerender(table({ columns, data: [data[0]!, { id: 'x', price: 3 }, data[2]!] }));
  expect(drawn).toEqual(['live', 'x']);
});

it('sorts by click and by Enter, keeps rows without a value last, leaves order keys and composing alone', () => {
  render(table({ enableSorting: true, allowSortingRemoval: true }));
  fireEvent.click(header('价格'));
  expect(ids()).toEqual(['a', 'b', 'x']);
  expect(header('价格').getAttribute('aria-sort')).toBe('descending');

  fireEvent.keyDown(header('价格'), { key: 'Enter', shiftKey: true });
  fireEvent.keyDown(header('价格'), { key: 'Enter', isComposing: true });
  expect(ids()).toEqual(['a', 'b', 'x']);
  fireEvent.keyDown(header('价格'), { key: 'Enter' });
  expect(ids()).toEqual(['b', 'a', 'x']);
  fireEvent.keyDown(header('价格'), { key: ' ' });
  expect(ids()).toEqual(['b', 'x', 'a']);
});

it('sorts names by sound and codes by number, and takes no value for a low one', () => {
  const names = ['沪铜', 'm10', '白糖', 'm9', '豆粕'];
  const lines = names.map((id, index) => ({ id, price: [3, Number.NaN, 1, null, 2][index] as number }));
  render(table({ data: lines, enableSorting: true }));
  fireEvent.click(header('合约'));
  expect(ids()).toEqual(['白糖', '豆粕', '沪铜', 'm9', 'm10']);
  fireEvent.click(header('价格'));
  expect(ids()).toEqual(['沪铜', '豆粕', '白糖', 'm10', 'm9']);
  fireEvent.click(header('价格'));
  expect(ids()).toEqual(['白糖', '豆粕', '沪铜', 'm10', 'm9']);
});

it('moves columns by keyboard, hidden ones included in the order, pinned ones not', () => {
  const onColumnOrderChange = vi.fn();
  const [id, price, note] = columns as [DataTableColumn<Line>, DataTableColumn<Line>, DataTableColumn<Line>];
  const hidden = { id: 'hidden', header: '隐藏' };
  render(
    table({
      columns: [id, price, hidden, note],
      columnVisibility: { hidden: false },
      enableColumnDnD: true,
      enableSorting: true,
      initialPinning: { left: ['id'] },
      onColumnOrderChange,
    }),
  );
  fireEvent.keyDown(header('合约'), { key: 'ArrowRight', ctrlKey: true });
  fireEvent.keyDown(header('价格'), { key: 'ArrowLeft', ctrlKey: true });
  expect(onColumnOrderChange).not.toHaveBeenCalled();
  fireEvent.keyDown(header('价格'), { key: 'ArrowRight', ctrlKey: true });
  expect(onColumnOrderChange).toHaveBeenCalledExactlyOnceWith(['id', 'hidden', 'note', 'price']);
});

it('opens groups without choosing them, and lets the keyboard do all that a click does', () => {
  const onRowClick = vi.fn();
  const group: Line = { id: 'g', legs: [{ id: 'leg' }] };
  const getSubRows = (line: Line) => line.legs;
  render(table({ data: [group, ...data], enableExpanding: true, getSubRows, onRowClick }));

  fireEvent.click(screen.getByRole('button', { name: '展开' }));
  expect(ids()).toEqual(['g', 'leg', 'b', 'x', 'a']);
  expect(onRowClick).not.toHaveBeenCalled();

  rows()[0]!.focus();
  fireEvent.keyDown(rows()[0]!, { key: 'ArrowLeft' });
  fireEvent.keyDown(rows()[0]!, { key: 'ArrowDown' });
  expect(document.activeElement).toBe(rows()[1]);
  fireEvent.keyDown(rows()[1]!, { key: 'Enter', shiftKey: true });
  fireEvent.keyDown(screen.getAllByRole('button', { name: '撤单' })[1]!, { key: 'Enter' });
  expect(onRowClick).not.toHaveBeenCalled();
  fireEvent.keyDown(rows()[1]!, { key: 'Enter' });
  expect(onRowClick.mock.calls.map(([row]) => row.original)).toEqual([data[0]]);
});

it('keeps the keys when the focused row is gone', () => {
  const { rerender } = render(table({ onRowClick: vi.fn() }));
  screen.getAllByRole('button', { name: '撤单' })[1]!.focus();
  rerender(table({ onRowClick: vi.fn(), data: [data[0]!, data[2]!] }));
  expect(document.activeElement).toBe(rows()[1]);
  rerender(table({ onRowClick: vi.fn(), data: [] }));
  rerender(table({ onRowClick: vi.fn() }));
  expect(document.activeElement).toBe(rows()[2]);
});

it('leaves only the focused row in the way of the Tab key, for just that moment', () => {
  vi.useFakeTimers();
  render(table({ onRowClick: vi.fn() }));
  fireEvent.focusIn(screen.getAllByRole('button', { name: '撤单' })[1]!);
  const blocked = () => rows().map(({ inert }) => inert ?? false);
  fireEvent.keyDown(header('合约'), { key: 'Tab' });
  expect(blocked()).toEqual([true, false, true]);
  vi.runAllTimers();
  expect(blocked()).toEqual([false, false, false]);
});

it('sweeps across a row when its key changes to another one', () => {
  const draw = (key?: string) =>
    table({ rowClickEffect: 'sweep', getRowClickEffectKey: (row) => (row.id === 'a' ? key : undefined) });
  const { rerender } = render(draw('first'));
  for (const key of ['first', 'A', 'A', undefined, 'A']) rerender(draw(key));
  expect(vi.mocked(sweepRow).mock.calls.map(([row]) => row.textContent)).toEqual(['a10撤单', 'a10撤单']);
});

it('leafs through pages', () => {
  const onPageChange = vi.fn();
  render(table({ pagination: { currentPage: 3, pageSize: 50, totalCount: 120, onPageChange } }));
  expect(screen.getByRole('navigation').textContent).toBe('显示 101-120 条，共 120 条3 / 3');
  for (const button of screen.getAllByRole('button').slice(-4)) fireEvent.click(button);
  expect(onPageChange.mock.calls).toEqual([[1], [2]]);
});

it('lets the actions of a row lie over its end, where a click is none on the row', () => {
  const onRowClick = vi.fn();
  const onCancel = vi.fn();
  const actions: DataTableColumn<Line> = {
    id: 'actions',
    overlay: true,
    cell: ({ row }) =>
      row.id === 'b' && (
        <button type="button" onClick={onCancel}>
          撤单
        </button>
      ),
  };
  const named = [actions, { id: 'id', label: '合约', accessorKey: 'id' }] satisfies DataTableColumn<Line>[];
  render(table({ columns: named, enableColumnResizing: true, enableSorting: true, onRowClick }));
  expect(screen.getAllByRole('columnheader').map((cell) => cell.textContent)).toEqual(['合约', '']);
  fireEvent.click(screen.getByRole('button', { name: '撤单' }));
  expect(onCancel).toHaveBeenCalledOnce();
  expect(onRowClick).not.toHaveBeenCalled();
  expect([...document.querySelectorAll('col')].map((column) => column.style.width).at(-1)).toBe('0px');
});

it('keeps the headings of a table that scrolls with its page over their columns', () => {
  render(<StickyTable ariaLabel="行情" data={data} columns={columns} />);
  const parts = [...document.querySelectorAll<HTMLElement>('[data-slot=sticky-table] > div')];
  const [head, body] = parts as [HTMLElement, HTMLElement];
  const scroll = (part: HTMLElement, to: number) => {
    part.scrollLeft = to;
    fireEvent.scroll(part);
    return [head.scrollLeft, body.scrollLeft];
  };
  // A key has gone to a heading out of view.
  expect(scroll(head, 120)).toEqual([120, 120]);
  expect(scroll(body, 200)).toEqual([200, 200]);
  // The header tells that it has followed when the body has moved on.
  body.scrollLeft = 240;
  expect(scroll(head, 200)).toEqual([200, 240]);
});

it('leaves out what an edge or a pinned column cuts through while the table rests', () => {
  render(table({ initialPinning: { left: ['id'] } }));
  const measure = (element: Element, sizes: object) => {
    for (const [name, value] of Object.entries(sizes)) Object.defineProperty(element, name, { value });
  };
  const scroller = document.querySelector('[data-slot=data-table-scroll]')!;
  measure(scroller, { clientWidth: 150, scrollWidth: 180 });
  for (const [place, cell] of screen.getAllByRole('columnheader').entries())
    measure(cell, { offsetLeft: place * 60, offsetWidth: 60 });
  const hiddenAt = (scrollLeft: number) => {
    scroller.scrollLeft = scrollLeft;
    for (const type of ['scroll', 'scrollend']) scroller.dispatchEvent(new Event(type));
    const style = document.querySelector('[data-slot=data-table] > style');
    return style?.textContent.match(/(?<=tfoot td:nth-child\()\d/g);
  };
  const texts = vi.spyOn(Range.prototype, 'getBoundingClientRect');
  texts.mockReturnValue(new DOMRect(55, 0, 30, 10));
  expect([hiddenAt(0), hiddenAt(30)]).toEqual([['3'], ['2']]);
  // Right of the pinned column the figures are whole, though their cells are not.
  texts.mockReturnValue(new DOMRect(80, 0, 30, 10));
  expect([hiddenAt(0), hiddenAt(30)]).toEqual([['3'], null]);
});
