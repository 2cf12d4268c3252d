// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { DropdownMenu, DropdownMenuContent } from '@/ui/DropdownMenu';
import { WidgetColumnMenuItems } from './WidgetColumnMenuItems';

afterEach(() => {
  cleanup();
  vi.clearAllMocks();
});

const items = ['a', 'b', 'c'].map((id) => ({ id, label: id.toUpperCase() }));
const onConfigChange = vi.fn();

function open(menu: { columnOrder: string[]; hiddenColumnIds: string[]; fixedLeftId?: string }) {
  render(
    <DropdownMenu open modal={false}>
      <DropdownMenuContent>
        <WidgetColumnMenuItems items={items} config={{ own: 1 }} onConfigChange={onConfigChange} {...menu} />
      </DropdownMenuContent>
    </DropdownMenu>,
  );
  fireEvent.click(screen.getByText('自定义列'));
}
const line = (name: string) => screen.getByRole('menuitemcheckbox', { name });

it('writes the whole configuration with what the user changed', () => {
  open({ columnOrder: ['a', 'b', 'c'], hiddenColumnIds: ['b'], fixedLeftId: 'a' });
  fireEvent.click(screen.getByRole('checkbox', { name: '显示B列' }));
  expect(onConfigChange).toHaveBeenLastCalledWith({ own: 1, hiddenColumnIds: [] });
  fireEvent.keyDown(line('C'), { key: 'Enter' });
  expect(onConfigChange).toHaveBeenLastCalledWith({ own: 1, hiddenColumnIds: ['b', 'c'] });
  fireEvent.keyDown(line('C'), { key: 'ArrowUp', ctrlKey: true });
  expect(onConfigChange).toHaveBeenLastCalledWith({ own: 1, columnOrder: ['a', 'c', 'b'] });
});

it('leaves the fixed column and the last visible one where they are', () => {
  open({ columnOrder: ['a', 'b', 'c'], hiddenColumnIds: [], fixedLeftId: 'a' });
  fireEvent.keyDown(line('A'), { key: 'Enter' });
  fireEvent.keyDown(line('B'), { key: 'ArrowUp', ctrlKey: true });
  cleanup();
  open({ columnOrder: ['a', 'b', 'c'], hiddenColumnIds: ['a', 'b'] });
  fireEvent.keyDown(line('C'), { key: ' ' });
  fireEvent.click(screen.getByRole('checkbox', { name: '隐藏C列' }));
  expect(onConfigChange).not.toHaveBeenCalled();
});
