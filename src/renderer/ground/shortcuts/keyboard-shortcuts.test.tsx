// @vitest-environment happy-dom
import { cleanup, render } from '@testing-library/react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { isTextEntryTarget } from '@/ui/text-entry';
import { KEYBOARD_SHORTCUTS, matchesKeyboardShortcut } from './keyboard-shortcuts';
import { ShortcutKeys } from './ShortcutKeys';

const { search, prevWatchlist, nextWatchlist, openSymbolSelect, buy, submitOrder, closeOrderPanel } =
  KEYBOARD_SHORTCUTS;

afterEach(cleanup);

it.each<
  [string, { binding: typeof search.binding | (typeof buy)['binding'] | object }, KeyboardEventInit, boolean]
>([
  ['Ctrl K', openSymbolSelect, { key: 'k', ctrlKey: true }, true],
  ['⌘ K', openSymbolSelect, { key: 'k', metaKey: true }, true],
  ['K alone', openSymbolSelect, { key: 'k' }, false],
  ['upper-case K', openSymbolSelect, { key: 'K', ctrlKey: true, shiftKey: true }, false],
  ['Alt ↑', prevWatchlist, { code: 'ArrowUp', altKey: true }, true],
  ['Alt Shift ↑', prevWatchlist, { code: 'ArrowUp', altKey: true, shiftKey: true }, false],
  ['Shift B', buy, { code: 'KeyB', key: 'B', shiftKey: true }, true],
  ['Shift B held down', buy, { code: 'KeyB', key: 'B', shiftKey: true, repeat: true }, false],
  ['Shift B while composing', buy, { code: 'KeyB', key: 'B', shiftKey: true, isComposing: true }, false],
  ['Escape with Ctrl', closeOrderPanel, { key: 'Escape', ctrlKey: true }, true],
])('%s', (_name, shortcut, press, matches) => {
  const event = new KeyboardEvent('keydown', press);
  expect(matchesKeyboardShortcut(shortcut.binding as typeof buy.binding, event)).toBe(matches);
});

it('leaves a press alone that another handler has claimed, or that a text field wants', () => {
  const event = new KeyboardEvent('keydown', { key: '/', cancelable: true });
  expect(matchesKeyboardShortcut(search.binding, event)).toBe(true);
  event.preventDefault();
  expect(matchesKeyboardShortcut(search.binding, event)).toBe(false);

  const { container } = render(
    <select>
      <option>1</option>
    </select>,
  );
  expect(isTextEntryTarget(container.querySelector('option'))).toBe(true);
  expect([container, window, null].map(isTextEntryTarget)).toEqual([false, false, false]);
});

describe('key caps', () => {
  const platform = vi.spyOn(navigator, 'platform', 'get');
  beforeEach(() => {
    platform.mockReturnValue('Win32');
  });

  const drawn = (...shortcuts: Parameters<typeof ShortcutKeys>[0]['shortcuts'][]) =>
    render(<ShortcutKeys shortcuts={shortcuts.flat()} />).container.textContent;

  it('share what the shortcuts begin with', () => {
    expect(drawn()).toBe('');
    expect(drawn(search)).toBe('/');
    expect(drawn(submitOrder)).toBe('Shift+Enter');
    expect(drawn(prevWatchlist, nextWatchlist)).toBe('Alt+↑↓');
    expect(drawn(closeOrderPanel, submitOrder)).toBe('EscShiftEnter');
    platform.mockReturnValue('MacIntel');
    expect(drawn(openSymbolSelect)).toBe('⌘+K');
  });
});
