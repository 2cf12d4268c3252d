// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DetailSurface } from './DetailSurface';

beforeEach(() => {
  vi.useFakeTimers();
});
// Unmounts while the fake clock still stands, so timers cleared on the way out belong to the clock
// that made them.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/**
 * The key gives each tile a surface of its own. onClose clears the trigger only if it is still
 * that surface's, so a late close from the first cannot shut the second.
 */
function Tiles() {
  const [trigger, setTrigger] = useState<HTMLElement | null>(null);
  return (
    <>
      {['沪金', '沪铜'].map((name) => (
        // biome-ignore lint/a11y/noStaticElementInteractions: as the tiles
        // biome-ignore lint/a11y/useKeyWithClickEvents: as the tiles
        <div key={name} title={name} onClick={(event) => setTrigger(event.currentTarget)}>
          <button type="button">{name}</button>
        </div>
      ))}
      {trigger && (
        <DetailSurface
          key={trigger.title}
          kind="change"
          trigger={trigger}
          onClose={() => setTrigger((open) => (open === trigger ? null : open))}
        >
          {trigger.title}分时图
        </DetailSurface>
      )}
    </>
  );
}

/**
 * act lets React apply the state changes that the timers cause.
 */
const settle = () => act(() => vi.runAllTimers());

it('stays open when it follows that of another tile, and gives the focus back to Escape alone', () => {
  render(<Tiles />);
  fireEvent.click(screen.getByTitle('沪金'));
  settle();
  const next = screen.getByTitle('沪铜');
  // A real press sends pointerdown before its click, so both are sent in that order.
  fireEvent.pointerDown(next);
  fireEvent.click(next);
  settle();
  expect(screen.getByText('沪铜分时图')).toBeTruthy();

  fireEvent.keyDown(document.activeElement ?? document.body, { key: 'Escape' });
  settle();
  expect(screen.queryByText('沪铜分时图')).toBeNull();
  // The body holds both names, so this text alone means the focus is within the second tile.
  expect(document.activeElement?.textContent).toBe('沪铜');
});
