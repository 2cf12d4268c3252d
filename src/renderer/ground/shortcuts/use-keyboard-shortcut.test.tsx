// @vitest-environment happy-dom
import { cleanup, fireEvent, renderHook } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { KEYBOARD_SHORTCUTS } from './keyboard-shortcuts';
import { useKeyboardShortcut } from './use-keyboard-shortcut';

afterEach(cleanup);

it('gives a press to the first handler that wants it, as the handlers are now', () => {
  const heard: string[] = [];
  const listen = (name: string, enabled = true) => ({ name, enabled });
  const { binding } = KEYBOARD_SHORTCUTS.search;
  const { rerender } = renderHook(
    ({ name, enabled }) =>
      useKeyboardShortcut(
        ['first', 'second'].map((place) => ({ binding, onKeyDown: () => heard.push(`${place} ${name}`) })),
        enabled,
      ),
    { initialProps: listen('old') },
  );
  rerender(listen('new'));
  fireEvent.keyDown(window, { key: '/' });
  rerender(listen('off', false));
  fireEvent.keyDown(window, { key: '/' });
  rerender(listen('on'));
  fireEvent.keyDown(window, { key: '/' });
  fireEvent.keyDown(window, { key: '/', ctrlKey: true });
  expect(heard).toEqual(['first new', 'first on']);
});
