// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { ContextMenu, ContextMenuContent, ContextMenuItem, ContextMenuTrigger } from './ContextMenu';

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
