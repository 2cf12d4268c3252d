// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { ContextMenu, ContextMenuContent, ContextMenuItem, ContextMenuTrigger } from './ContextMenu';
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from './DropdownMenu';

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it.each([
  ['gives the focus back', '标签页', undefined],
  ['leaves it to the field that has opened meanwhile', '名称', () => screen.getByLabelText('名称').focus()],
])('%s when it closes', async (_name, focused, onSelect) => {
  vi.useFakeTimers();
  render(
    <>
      <input aria-label="名称" />
      <ContextMenu>
        <ContextMenuTrigger asChild>
          <button type="button" aria-label="标签页" />
        </ContextMenuTrigger>
        <ContextMenuContent>
          <ContextMenuItem>复制</ContextMenuItem>
        </ContextMenuContent>
      </ContextMenu>
    </>,
  );
  const tab = screen.getByLabelText('标签页');
  tab.focus();
  fireEvent.contextMenu(tab);
  fireEvent.click(screen.getByText('复制'));
  // As an answer that comes while the menu fades.
  onSelect?.();
  await act(async () => vi.runAllTimers());
  expect(document.activeElement?.getAttribute('aria-label')).toBe(focused);
});

it.each([
  ['contextMenu', ContextMenu, ContextMenuTrigger, ContextMenuContent, ContextMenuItem],
  ['pointerDown', DropdownMenu, DropdownMenuTrigger, DropdownMenuContent, DropdownMenuItem],
] as const)(
  'chooses once in a %s menu that fades under a double click',
  (open, Menu, Trigger, Content, Item) => {
    const onSelect = vi.fn();
    render(
      <>
        <style>{'[data-state=closed] { animation-name: fade }'}</style>
        <Menu>
          <Trigger>合约</Trigger>
          <Content>
            <Item onClick={onSelect}>买入</Item>
          </Content>
        </Menu>
      </>,
    );
    fireEvent[open](screen.getByText('合约'), { button: 0 });
    const item = screen.getByText('买入');
    fireEvent.click(item);
    expect(item.isConnected).toBe(true);
    fireEvent.click(item);
    expect(onSelect).toHaveBeenCalledTimes(1);
  },
);
