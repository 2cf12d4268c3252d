// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useHoverCard } from './use-hover-card';

function Sample() {
  const { isOpen, buttonProps, cardProps } = useHoverCard();
  const { onOpenAutoFocus: _, onCloseAutoFocus: __, onInteractOutside: ___, ...card } = cardProps;
  return (
    <>
      <button type="button" {...buttonProps}>
        star
      </button>
      {isOpen && (
        <div {...card} data-testid="card">
          <button type="button">menu</button>
        </div>
      )}
      <p>page</p>
    </>
  );
}

const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms));
const isOpen = () => screen.queryByTestId('card') !== null;

beforeEach(() => {
  vi.useFakeTimers();
  render(<Sample />);
  fireEvent.pointerEnter(screen.getByText('star'));
  pass(99);
  expect(isOpen()).toBe(false);
  pass(1);
  expect(isOpen()).toBe(true);
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

test('closes a moment after the pointer has left button and card', () => {
  fireEvent.pointerLeave(screen.getByText('star'));
  pass(100);
  fireEvent.pointerEnter(screen.getByTestId('card'));
  pass(1000);
  expect(isOpen()).toBe(true);
  fireEvent.pointerLeave(screen.getByTestId('card'));
  pass(180);
  expect(isOpen()).toBe(false);
});

test('stays when something is pressed in it and let go outside', () => {
  fireEvent.pointerDown(screen.getByText('menu'));
  fireEvent.pointerLeave(screen.getByTestId('card'));
  pass(180);
  fireEvent.pointerUp(screen.getByText('page'));
  fireEvent.pointerMove(screen.getByText('page'));
  pass(1000);
  expect(isOpen()).toBe(true);
});

test('waits for a menu that was opened from it, and closes after it', () => {
  screen.getByText('menu').dataset.state = 'open';
  fireEvent.pointerMove(screen.getByText('page'));
  fireEvent.pointerLeave(screen.getByTestId('card'));
  pass(1000);
  expect(isOpen()).toBe(true);
  screen.getByText('menu').dataset.state = 'closed';
  fireEvent.pointerMove(screen.getByText('page'));
  pass(180);
  expect(isOpen()).toBe(false);
});
